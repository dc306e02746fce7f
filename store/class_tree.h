// The classes of heroes: from a base class to an advanced one, and on to its master class.
#pragma once

#include <array>
#include <string_view>

namespace classes {

struct Path {
  int line;  // of nine, by weapon
  std::array<std::string_view, 3> steps;  // base, advanced, master
  // How many chances an enemy of that base class has to come with each, beside the other paths of the line.
  std::array<size_t, 3> chances = {0, 1, 1};
};
inline constexpr Path paths[] = {
    {0, {"JianShi", "JianXia", "JianSheng"}, {0, 50, 50}},
    {0, {"JianShi", "MoJianShi", "JianMo"}, {0, 51, 51}},
    {1, {"LiShi", "KuangZhanShi", "AXiuLuo"}, {0, 50, 50}},
    {1, {"LiShi", "YongShi", "ZhanShen"}, {0, 51, 51}},
    {2, {"ZhanShi", "QiangShuShi", "QiangSheng"}, {0, 50, 50}},
    {2, {"ZhanShi", "WeiShi", "WuWeiZhe"}, {0, 51, 51}},
    {3, {"LangKe", "RenZhe", "Ying"}, {0, 50, 50}},
    {3, {"LangKe", "WuShi", "SiShi"}, {0, 51, 51}},
    {4, {"GongJianShou", "ChangGongShou", "GongSheng"}, {0, 50, 51}},
    {4, {"GongJianShou", "YouXia", "ShenSheShou"}, {0, 51, 50}},
    {5, {"ShuShi", "MoFaShi", "DaFaShi"}},
    {5, {"ShuShi", "ShengZhiZhe", "QuMoShi"}},
    {5, {"ShuShi", "ZhaoHuanShi", "SiLingFaShi"}},
    {6, {"QingQiBing", "QiangQiBing", "HuBaoQi"}},
    {6, {"QingQiBing", "ZhongQiBing", "ShengQiShi"}},
    {7, {"ZhongZhuangFangHuZhe", "ShouHuZhe", "PoJun"}},
    {7, {"ZhongZhuangFangHuZhe", "BiHuZhe", "ShouHuZhiXin"}},
    {8, {"HuoQiangShou", "JuJiShou", "ShenQiangShou"}, {0, 50, 50}},
    {8, {"HuoQiangShou", "ZhiDanBing", "DanYaoShi"}, {0, 51, 51}},
};

}  // namespace classes
