#include "battle/item_bar.h"
#include "battle/move_controller.h"
#include "battle/skill_list.h"
#include "battle/status_icon.h"
#include "battle/supplies.h"

COMPONENT(MoveController, AttackFrame, Await, BeiDongButton, BeiDongJieShaoKuang, BeiDongJieShaoText, CameraPoint,
          CancelButton, CancelButtonImage, CheTuiButton, CheTuiJieMianText, ChengMenKaiQiSE, CurrentEquipment,
          DaoJuLanJieMian, DaoJuLanScrollRect, DaoJuXinXi, DiRenJiBaiShuLiangXianShi, DiRenShengYuDaoJuXianShi,
          DianJiSE, DianJiSEA, Enemy_GeZi, EquipInformationImage, EquipRarity, EquipmentIntroductionText,
          EquipmentPicture, FireRange, FpsText, FuHuoAnNiu, FuHuoButton, FuHuoJieMian, FuWuTi, GameOver, GameOverImage,
          GeZi, HuDunShow, HuiFuKongZhi_1, HuiHeAnNiu, HuiHeQueRenKuang, HuoQuZhanChangDiaoLuoSuoYouDaoJu, JiNengDialog,
          JiNengDialogChild, JiNengLieBiao, JiNengLieBiaoScrollRect, JiNengLieBiaoShow, JiNengLieBiao_GuanBi,
          JiNengWuQiTuBiao, JieSuan, JiuZhiJieMian, JiuZhiXinXi, JueSeBiaoZhi, KuaiSuFanHuiJiNengXuanZeJieMian,
          MinCamera, ParticularInterFaceShow, ParticularInterFaceShow_Exit, Property, PropertySlider, QuXiaoXuanZhong,
          QuanXiang, QuanXiangButton, QueRenJiuZhi, RestKongZhi, RoleCombatDialogbox_Exit, RoleImage, ShiQuWuPinButton,
          ShouShangDongHua, ShowImage, ShuiZhongYiDongSE, TiLiXianShi, TiShiKuang,
          TiShiKuangText, TouXiangImage, TuiChuSE, TuiChuZhanDou, WuQiTuBiao, XiaFangHPMPSlider, XiaFangTouXiang,
          XuanZeCheTuiJieMianShow, XuanZeJiNengJieShao, XuanZeJueSeJieShao, XuanZeShuXingJieShao, XuanZeZhiYeJieShao,
          XuanZhongKuang, ZhanDouJieShuChuXian, ZhiLiaoButton, _KaiQiKongZhi,
          _RoleCombatDialogbox, _RoleCombatDialogboxText, _RoleImageHp, _RoleImageLv, _RoleImageMp, _RoleImageName,
          _RoleImageSkill, _ZhuangTaiTuBiao, _name, _property, _skillsIntroduceInterface, _skillsIntroduceText,
          daoJuLan, detailPanel, move, otherClip, outcome, skillMnager, strikeAgain, supplies)
