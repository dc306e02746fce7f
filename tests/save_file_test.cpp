#include "platform/save_file.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sqlite3.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <bit>
#include <climits>
#include <ctime>
#include <fstream>
#include <limits>
#include <map>
#include <random>
#include <thread>

#include "platform/game.h"
#include "platform/key.h"
#include "tests/patience.h"

namespace fs = std::filesystem;

namespace {

#if defined(__SANITIZE_ADDRESS__)
constexpr int killTests = 1, kills = 100;  // in each
#else
constexpr int killTests = 4, kills = 250;
#endif

class SaveFileTest : public testing::Test {
 protected:
  explicit SaveFileTest(const std::string& place = testing::TempDir()) {
    std::string pattern = place + "riftbanner-save-XXXXXX";
    folder = mkdtemp(pattern.data());
    file = folder / "save";
  }
  ~SaveFileTest() override { fs::remove_all(folder); }

  // One session of the game that ends well.
  void play(int level) const {
    Store store;
    SaveFile save(file, store);
    for (int n = 0; n < 2000; ++n) store.setInt(Key("n", n), n);
    store.setInt("level", level);
    save.commit();
    EXPECT_EQ(save.takeNews(), "");
  }
  // The level in the save, with what the player is told on opening it.
  std::pair<int, std::string> look() const {
    Store store;
    SaveFile save(file, store);
    EXPECT_EQ(save.state(), SaveFile::State::saving);
    return {store.getInt("level"), save.takeNews()};
  }
  // What would be left if the running game ended now.
  int levelAfterACrash(std::string_view key = "level") const {
    const fs::path crashed = folder / "crashed";
    fs::remove_all(crashed);
    fs::create_directory(crashed);
    for (const char* name : {"save", "save-wal"}) {
      if (fs::exists(file.parent_path() / name)) fs::copy_file(file.parent_path() / name, crashed / name);
    }
    Store store;
    SaveFile save(crashed / "save", store);
    EXPECT_EQ(save.takeNews(), "");
    return store.getInt(key);
  }

  fs::path folder, file;
};

bool holds(const std::string& text, const std::string& part) { return text.find(part) != std::string::npos; }

std::string bytes(const fs::path& path) {
  std::ifstream in(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(in), {}};
}

std::map<std::string, std::string> contentOf(const Store& store) {
  std::map<std::string, std::string> all;
  store.each([&](const std::string& key, const Store::Value& value) {
    if (const auto* number = std::get_if<int32_t>(&value)) all[key] = "int " + std::to_string(*number);
    if (const auto* number = std::get_if<float>(&value)) {
      all[key] = "float " + std::to_string(std::bit_cast<uint32_t>(*number));
    }
    if (const auto* text = std::get_if<std::string>(&value)) all[key] = "text " + *text;
  });
  return all;
}

}  // namespace

TEST_F(SaveFileTest, KeepsEveryValueBitForBit) {
  std::map<std::string, std::string> before;
  {
    Store store;
    SaveFile save(file, store);
    store.setInt("old", 1);
    save.commit();
    store.clear();
    for (const int number : {0, -1, INT_MAX, INT_MIN}) store.setInt(Key("int", number), number);
    int n = 0;
    for (const uint32_t bits :
         {0x0u, 0x80000000u, 0x1u, 0x3dcccccdu, 0x40000000u, 0x7f7fffffu, 0xff800000u, 0x7fc00123u}) {
      store.setFloat(Key("float", n++), std::bit_cast<float>(bits));
    }
    for (const std::string& text : {std::string(), std::string("a\0b", 3), std::string("\r\n\t'\""),
                                    std::string("未雇佣⭐"), std::string("\xff\xfe"), std::string(100000, 'x')}) {
      store.setString("text" + text, text);
    }
    store.setInt("kind", 7);
    save.commit();
    store.setString("kind", "7");  // another kind takes the key over
    store.setInt("gone", 1);
    save.commit();
    for (const char* key : {"one", "two", "three"}) store.setInt(key, 1);
    store.remove("one");  // new, and gone within the frame
    store.remove("three");
    store.setInt("two", 2);
    store.remove("gone");
    store.setInt("last", 1);  // written by leaving the game
    before = contentOf(store);
  }
  Store store;
  SaveFile save(file, store);
  EXPECT_EQ(contentOf(store), before);
  EXPECT_EQ(save.takeNews(), "");
}

TEST_F(SaveFileTest, WritesOnlyWhatChanged) {
  Store store;
  SaveFile save(file, store);
  const auto rewrite = [&] {
    for (int n = 0; n < 100; ++n) store.setInt(Key("n", n), n);
    store.setFloat("nan", std::numeric_limits<float>::quiet_NaN());
    store.setString("text", "x");
    store.remove("absent");
    save.commit();
    return fs::file_size(folder / "save-wal");
  };
  const auto size = rewrite();
  EXPECT_EQ(rewrite(), size);
  store.setInt("n1", 2);
  save.commit();
  EXPECT_GT(fs::file_size(folder / "save-wal"), size);
}

TEST_F(SaveFileTest, TheGameSavesAtTheEndOfEveryFrame) {
  Game game(file);
  for (int level = 1; level <= 3; ++level) {
    game.store.setInt("level", level);
    EXPECT_EQ(levelAfterACrash(), level - 1);
    game.frame();
    EXPECT_EQ(levelAfterACrash(), level);
  }
}

static std::atomic<int> syncs;
// In place of the system's, for the whole program.
int fsync(int opened) {
  ++syncs;
  return fdatasync(opened);
}

// A power cut leaves what the disk was told to take. Whoever hurries through a dungeon changes something all the time.
TEST_F(SaveFileTest, HasTheDiskTakeWhatGoesOnChanging) {
  Store store;
  SaveFile save(file, store);
  const int before = syncs;
  int level = 0;
  EXPECT_TRUE(comes([&] {
    store.setInt("level", ++level);
    save.commit();
    return syncs > before + 2;
  }));
}

// A kill is the same on every kind of disk: a thousand of them take one that never lets a program wait.
class KilledSaveFileTest : public SaveFileTest {
 public:
  explicit KilledSaveFileTest(int number)
      : SaveFileTest(access("/dev/shm/", W_OK) == 0 ? "/dev/shm/" : testing::TempDir()), number_(number) {}
  void TestBody() override;

 private:
  int number_;
};

// Frames whose keys must agree with each other, written by a child that is killed at any moment: while it opens the
// save, commits, copies, or puts the copy in the place of a damaged save.
void KilledSaveFileTest::TestBody() {
  const auto writeFrame = [](Store& store, int frame) {
    if (frame % 50 == 0) store.clear();
    store.setInt("frame", frame);
    for (int n = 0; n < 8; ++n) store.setInt(Key("part", n), frame);
    store.setString("text", std::string(static_cast<size_t>(frame * 37 % 6000), 'x'));
    store.remove(Key("only", frame - 1));
    store.setInt(Key("only", frame), frame);
  };
  const auto damage = [this] { std::ofstream(file, std::ios::binary) << "no database"; };
  void* shared = mmap(nullptr, sizeof(std::atomic<int>), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  ASSERT_NE(shared, MAP_FAILED);
  auto& committed = *new (shared) std::atomic<int>(0);

  std::mt19937 random(static_cast<unsigned>(number_));
  int reached = 0;
  for (int round = 1; round <= kills && !HasFailure(); ++round) {
    SCOPED_TRACE(round);
    const bool damagedBefore = round % 40 == 0;
    const bool damagedAfter = round % 40 == 20;
    if (damagedBefore) damage();
    committed = reached;

    const pid_t child = fork();
    ASSERT_GE(child, 0);
    if (child == 0) {
      Store store;
      SaveFile save(file, store);
      for (int frame = store.getInt("frame") + 1; save.state() == SaveFile::State::saving; ++frame) {
        writeFrame(store, frame);
        save.commit();
        committed = frame;
      }
      _exit(1);
    }
    // On a busy machine it gets as far: only its own work counts. Half of them save something before.
    const int longer = round % 20 == 1 ? 50000 : 0;  // enough for many frames to move into the file
    const int microseconds = static_cast<int>(random() % 5000) + longer;
    clockid_t clock{};
    clock_getcpuclockid(child, &clock);
    int status = 0;
    while (waitpid(child, &status, WNOHANG) == 0) {
      timespec worked{};
      clock_gettime(clock, &worked);
      const bool enough = worked.tv_sec > 0 || worked.tv_nsec / 1000 >= microseconds;
      if (enough && (round % 2 == 0 || committed > reached)) kill(child, SIGKILL);
      std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    ASSERT_TRUE(WIFSIGNALED(status)) << "the child could not save";
    if (damagedAfter) damage();

    Store store;
    SaveFile save(file, store);
    EXPECT_TRUE(damagedBefore || damagedAfter || save.takeNews().empty());
    const int frame = store.getInt("frame");
    EXPECT_GE(frame, damagedAfter ? reached : committed.load());
    EXPECT_LE(frame, committed + 1);
    Store expected;
    if (frame > 0) writeFrame(expected, frame);
    EXPECT_EQ(contentOf(store), contentOf(expected));
    reached = frame;
  }
  munmap(shared, sizeof(std::atomic<int>));
  EXPECT_GT(reached, kills / 10) << "the children did not get to work";
}

// Several tests, so that all cores work on them, and no TEST_P, since those begin last.
static const bool killTestsMade = [] {
  for (int number = 0; number < killTests; ++number)
    testing::RegisterTest("KilledSaveFileTest", ("SurvivesBeingKilledAtAnyMoment" + std::to_string(number)).c_str(),
                          nullptr, nullptr, __FILE__, __LINE__,
                          [number]() -> SaveFileTest* { return new KilledSaveFileTest(number); });
  return true;
}();

TEST_F(SaveFileTest, OpensTheCopyInPlaceOfADamagedSave) {
  const auto overwrite = [this](std::streamoff place, const std::string& with) {
    std::fstream(file, std::ios::binary | std::ios::in | std::ios::out).seekp(place) << with;
  };
  const std::vector<std::pair<const char*, std::function<void()>>> accidents = {
      {"another file", [&] { std::ofstream(file, std::ios::binary) << "no database"; }},
      {"broken start", [&] { overwrite(0, std::string(100, '\0')); }},
      {"a lost page", [&] { overwrite(3 * 4096, std::string(4096, '\0')); }},
      {"cut off", [&] { fs::resize_file(file, fs::file_size(file) / 2); }},
      {"emptied", [&] { fs::resize_file(file, 0); }},
      {"removed", [&] { fs::remove(file); }},
  };
  std::vector<std::string> kept;
  int level = 0;
  for (const auto& [name, happen] : accidents) {
    SCOPED_TRACE(name);
    play(++level);
    play(++level);  // starts with a copy of the level before
    happen();
    const std::string broken = bytes(file);
    if (!broken.empty()) kept.push_back(broken);

    const auto [restored, news] = look();
    EXPECT_TRUE(restored == level - 1 || restored == level) << restored;  // copied while the second session began
    EXPECT_TRUE(holds(news, "已恢复到最近一次备份的进度")) << news;
    EXPECT_EQ(holds(news, "save-damaged-" + std::to_string(kept.size())), !broken.empty()) << news;
    EXPECT_EQ(look(), std::pair(restored, std::string()));
  }
  for (size_t n = 0; n < kept.size(); ++n)
    EXPECT_EQ(bytes(folder / ("save-damaged-" + std::to_string(n + 1))), kept[n]);

  // Without a good copy the game begins anew, and still nothing is thrown away.
  std::ofstream(file, std::ios::binary) << "no database";
  std::ofstream(folder / "save-wal", std::ios::binary) << "no frames";
  std::ofstream(folder / "save-copy", std::ios::binary) << "no copy";
  const auto [none, news] = look();
  EXPECT_EQ(none, 0);
  EXPECT_TRUE(holds(news, "游戏将从头开始")) << news;
  const std::string name = "save-damaged-" + std::to_string(kept.size() + 1);
  EXPECT_EQ(bytes(folder / name), "no database");
  EXPECT_EQ(bytes(folder / (name + "-wal")), "no frames");
  EXPECT_EQ(bytes(folder / "save-copy-damaged-1"), "no copy");
  play(1);
  EXPECT_EQ(look(), std::pair(1, std::string()));
}

// A killed game leaves its latest frames in a file of their own. What of them can't be read is missed, although the save
// looks whole.
TEST_F(SaveFileTest, TellsWhenItsLatestFramesAreLost) {
  const fs::path killed = folder / "killed", frames = "save-wal";
  uintmax_t untilLevel1 = 0;
  {
    Store store;
    SaveFile save(file, store);
    for (const int level : {1, 2, 3}) {
      store.setInt("level", level);
      save.commit();
      if (level == 1) untilLevel1 = fs::file_size(folder / frames);
    }
    fs::create_directory(killed);
    for (const char* name : {"save", "save-wal", "save-lock"}) fs::copy_file(folder / name, killed / name);
  }
  const auto cut = [&](uintmax_t size) { fs::resize_file(file.parent_path() / frames, size); };
  const struct {
    const char* name;
    std::function<void()> happen;
    int level;
    const char* news;
  } accidents[] = {
      {"none", [] {}, 3, ""},
      {"cut off", [&] { cut(untilLevel1); }, 1, "那部分进度已丢失"},
      {"all lost", [&] { cut(0); }, 0, "游戏将从头开始"},
      {"removed", [&] { fs::remove(file.parent_path() / frames); }, 0, "游戏将从头开始"},
      {"a wrong byte", [&] { std::fstream(file.parent_path() / frames).seekp(100) << "?"; }, 0, "游戏将从头开始"},
      {"older than the copy",
       [&] {
         fs::copy_file(folder / "save", file.parent_path() / "save-copy");
         cut(untilLevel1);
       },
       3, "已恢复到最近一次备份的进度"},
      {"older than a copy that is damaged, too",
       [&] {
         fs::copy_file(folder / "save", file.parent_path() / "save-copy");
         std::fstream(file.parent_path() / "save-copy").seekp(4096) << "?";
         cut(untilLevel1);
       },
       1, "那部分进度已丢失"},
  };
  for (const auto& accident : accidents) {
    SCOPED_TRACE(accident.name);
    file = folder / accident.name / "save";
    fs::copy(killed, file.parent_path());
    accident.happen();
    const auto [level, news] = look();
    EXPECT_EQ(level, accident.level);
    EXPECT_TRUE(*accident.news ? holds(news, accident.news) : news.empty()) << news;
    EXPECT_EQ(look(), std::pair(level, std::string())) << "it is told once";
  }
}

// The first session of a game has no copy from its start.
TEST_F(SaveFileTest, CopiesANewGameWhileItIsPlayed) {
  {
    Store store;
    SaveFile save(file, store);
    store.clear();
    for (int second = 1; second <= 150; ++second) {
      store.setInt("second", second);
      for (int frame = 0; frame < 60; ++frame) save.commit();
    }
  }
  std::ofstream(file, std::ios::binary) << "no database";
  Store store;
  SaveFile save(file, store);
  EXPECT_GT(store.getInt("second"), 100);
  EXPECT_TRUE(holds(save.takeNews(), "已恢复")) << "from the copy";
}

// What another program may have made of a save.
TEST_F(SaveFileTest, TakesNumbersThatFitAndNothingButATable) {
  const auto change = [this](const char* sql) {
    sqlite3* database = nullptr;
    ASSERT_EQ(sqlite3_open(file.c_str(), &database), SQLITE_OK);
    EXPECT_EQ(sqlite3_exec(database, sql, nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(database);
    sqlite3_close(database);
  };
  play(1);
  change("UPDATE save SET value = 99999999999 WHERE key = 'level'");
  EXPECT_EQ(look(), std::pair(INT_MAX, std::string()));
  change("UPDATE save SET value = -99999999999 WHERE key = 'level'");
  EXPECT_EQ(look(), std::pair(INT_MIN, std::string()));
  play(2);
  look();  // makes a copy
  change("DROP TABLE save; CREATE VIEW save AS"
         " WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n) SELECT i AS key, i AS value FROM n");
  const auto [level, news] = look();
  EXPECT_EQ(level, 2);
  EXPECT_TRUE(holds(news, "存档已损坏")) << news;
}

TEST_F(SaveFileTest, KeepsTryingWhenTheDiskIsFull) {
  rlimit before{};
  getrlimit(RLIMIT_FSIZE, &before);
  signal(SIGXFSZ, SIG_IGN);
  const auto fillDisk = [&](bool full) {
    const rlimit limit{full ? 4096 : before.rlim_cur, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &limit);
  };
  file = folder / "elsewhere";
  play(7);
  file = folder / "save";
  play(1);
  {
    Store store;
    fillDisk(true);
    SaveFile save(file, store);  // a full disk keeps nobody from opening the save
    EXPECT_EQ(store.getInt("level"), 1);
    EXPECT_EQ(save.takeNews(), "");
    for (int level = 2; level < 1000; ++level) {
      store.setInt("level", level);
      save.commit();
      EXPECT_EQ(save.state(), SaveFile::State::waiting);
      EXPECT_EQ(holds(save.takeNews(), "暂时无法保存进度"), level == 2);
    }
    fillDisk(false);

    EXPECT_EQ(levelAfterACrash(), 1);  // the last frame that was saved
    // A disk that was pulled out and is back holds the same, but none of the files that are open.
    for (const char* name : {"save", "save-wal"}) {
      fs::copy_file(folder / name, folder / "back");
      fs::rename(folder / "back", folder / name);
    }

    int frames = 0;
    while (save.state() == SaveFile::State::waiting && ++frames < 1000) save.commit();
    EXPECT_TRUE(holds(save.takeNews(), "进度已保存"));
    EXPECT_FALSE(fs::exists(folder / "save-other-1")) << "it is the same save";

    // The next times it comes back with a damaged one, and with one that was played elsewhere.
    for (const int level : {1001, 1002}) {
      fillDisk(true);
      store.setInt("level", level);
      save.commit();
      fillDisk(false);
      fs::remove(folder / "save-wal");
      if (level == 1001) fs::resize_file(file, fs::file_size(file) / 2);
      if (level == 1002) fs::rename(folder / "elsewhere", file);
      for (frames = 0; save.state() == SaveFile::State::waiting && frames < 1000; ++frames) save.commit();
      EXPECT_TRUE(holds(save.takeNews(), "save-other-" + std::to_string(level - 1000)));
    }
  }
  EXPECT_EQ(look(), std::pair(1002, std::string()));
}

TEST_F(SaveFileTest, SaysSoWhenThePlaceCannotBeWritten) {
  play(1);
  {
    Store store;
    SaveFile save(file / "deeper" / "save", store);
    EXPECT_EQ(save.state(), SaveFile::State::off);
    EXPECT_TRUE(holds(save.takeNews(), "无法写入存档"));
  }
  // Nothing is read-only to the system's administrator: be somebody else for a while.
  const bool administrator = geteuid() == 0;
  if (administrator) {
    constexpr uid_t somebody = 65534;
    for (const auto& entry : fs::directory_iterator(folder)) ASSERT_EQ(chown(entry.path().c_str(), somebody, 0), 0);
    ASSERT_EQ(chown(folder.c_str(), somebody, 0), 0);
    ASSERT_EQ(seteuid(somebody), 0);
  }
  for (const fs::path& place : {folder, file}) {
    SCOPED_TRACE(place);
    const fs::perms usual = fs::status(place).permissions();
    fs::permissions(place, fs::perms::owner_write, fs::perm_options::remove);
    {
      Store store;
      SaveFile save(file, store);
      EXPECT_EQ(save.state(), SaveFile::State::off);
      EXPECT_TRUE(holds(save.takeNews(), "无法写入存档"));
      store.setInt("level", 2);
      save.commit();
    }
    fs::permissions(place, usual);
    EXPECT_EQ(look(), std::pair(1, std::string()));
  }
  if (administrator) {
    ASSERT_EQ(seteuid(0), 0);
  }
}

TEST_F(SaveFileTest, OnlyOneGameUsesASave) {
  Store store;
  SaveFile save(file, store);
  store.setInt("level", 1);
  save.commit();
  {
    Store second;
    SaveFile other(file, second);
    EXPECT_EQ(other.state(), SaveFile::State::off);
    const std::string news = other.takeNews();
    EXPECT_TRUE(holds(news, "游戏已经打开了")) << news;
    EXPECT_TRUE(holds(news, "会从头开始")) << news;
    second.setInt("level", 5);
    other.commit();
  }
  store.setInt("more", 2);
  save.commit();
  EXPECT_EQ(save.state(), SaveFile::State::saving);
}

TEST_F(SaveFileTest, ALinkLeadsToTheSameSave) {
  const fs::path link = folder / "link";
  fs::create_symlink("save", link);
  Store store, second;
  SaveFile save(link, store);
  store.setInt("level", 3);
  save.commit();
  SaveFile other(file, second);
  EXPECT_EQ(other.state(), SaveFile::State::off);
  EXPECT_TRUE(holds(other.takeNews(), "游戏已经打开了"));
  EXPECT_EQ(levelAfterACrash(), 3);
}

TEST_F(SaveFileTest, WritesAllAnewWhenItsFolderIsDeleted) {
  file = folder / "game" / "save";
  const auto deleteFolder = [this] {
    std::error_code fault;  // a copy may be on its way there
    comes([&] { return fs::remove_all(file.parent_path(), fault), !fault; });
  };
  play(1);
  {
    Store store;
    SaveFile save(file, store);
    store.setInt("level", 2);
    save.commit();
    EXPECT_EQ(save.takeNews(), "");
    deleteFolder();
    for (int frame = 0; frame < 100; ++frame) save.commit();  // nothing changes, and still it is noticed
    EXPECT_TRUE(holds(save.takeNews(), "进度已重新写入"));
    store.setInt("level", 3);
    save.commit();
    EXPECT_EQ(save.takeNews(), "");
    EXPECT_EQ(levelAfterACrash(), 3);
    deleteFolder();
  }
  Store store;
  SaveFile save(file, store);
  EXPECT_EQ(store.getInt("level"), 3) << "the last thing it did";
  EXPECT_EQ(store.getInt("n1999"), 1999);
}

// A backup is put back, a folder comes out of the bin, or one that is kept in step with another machine brings its save.
TEST_F(SaveFileTest, KeepsBothWhenAnotherFileTakesItsPlace) {
  const fs::path backup = folder / "backup", early = folder / "early";
  file = backup / "save";
  play(1);
  const auto copyOver = [this](const fs::path& from) {
    for (const fs::path& each : fs::directory_iterator(from))
      fs::copy_file(each, file.parent_path() / each.filename(), fs::copy_options::overwrite_existing);
  };
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"copied over it", [&] { copyOver(backup); }},
      {"copied over it with its frames", [&] { copyOver(early); }},
      {"moved there", [&] { fs::rename(backup / "save", file); }},
  };
  for (const auto& [name, happen] : ways) {
    SCOPED_TRACE(name);
    file = folder / name / "save";
    {
      Store store;
      SaveFile save(file, store);
      fs::resize_file(folder / name / "save-wal", 1 << 20);  // it only grows: mostly, old frames follow the latest one
      store.setInt("level", 1);
      save.commit();
      fs::remove_all(early);
      fs::copy(file.parent_path(), early);
      for (int n = 0; n < 2000; ++n) store.setInt(Key("n", n), n);
      store.setInt("level", 2);
      save.commit();
      happen();
      store.setInt("level", 3);
      save.commit();
      EXPECT_TRUE(holds(save.takeNews(), "save-other-1"));
      store.setInt("more", 1);
      save.commit();
      EXPECT_EQ(save.takeNews(), "");
    }
    EXPECT_EQ(look(), std::pair(3, std::string()));
    file = folder / name / "save-other-1";
    EXPECT_EQ(look(), std::pair(1, std::string()));
  }
}

TEST_F(SaveFileTest, WritesAllAnewWhenItIsDeletedBeforeItIsCopied) {
  play(1);
  {
    Store store;
    SaveFile save(file, store);  // a copy is on its way
    fs::remove(file);
    store.setInt("level", 2);
  }
  EXPECT_EQ(look(), std::pair(2, std::string()));
}

// As long as a battle is not decided, nothing of it is kept but settings, also when the save has to be written anew.
TEST_F(SaveFileTest, HoldsADraftBack) {
  Store store;
  SaveFile save(file, store);
  store.setInt("level", 1);
  save.commit();
  auto draft = std::make_unique<Store::Draft>(store);
  store.setInt("level", 2);
  store.setInt("sound", 1);
  store.settle("sound");
  store.setInt("found", 1);
  for (const bool deleted : {false, true}) {
    if (deleted) for (const char* name : {"save", "save-wal"}) fs::remove(folder / name);
    for (int frame = 0; frame < 200; ++frame) save.commit();
    ASSERT_TRUE(fs::exists(file));
    EXPECT_EQ(levelAfterACrash(), 1);
    EXPECT_EQ(levelAfterACrash("sound"), 1);
    EXPECT_EQ(levelAfterACrash("found"), 0);
  }
  draft.reset();
  save.commit();
  EXPECT_EQ(levelAfterACrash(), 2);
  EXPECT_EQ(levelAfterACrash("found"), 1);
}

TEST_F(SaveFileTest, LeavesTheSaveOfANewerGameAlone) {
  play(1);
  sqlite3* database = nullptr;
  ASSERT_EQ(sqlite3_open(file.c_str(), &database), SQLITE_OK);
  ASSERT_EQ(sqlite3_exec(database, "PRAGMA user_version = 2", nullptr, nullptr, nullptr), SQLITE_OK);
  sqlite3_close(database);
  const std::string newer = bytes(file);
  {
    Store store;
    SaveFile save(file, store);
    EXPECT_EQ(save.state(), SaveFile::State::off);
    EXPECT_TRUE(holds(save.takeNews(), "请先更新游戏"));
    store.setInt("level", 2);
  }
  EXPECT_EQ(bytes(file), newer);
}
