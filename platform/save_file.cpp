#include "platform/save_file.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <optional>
#include <stdexcept>
#include <system_error>
#include <utility>

#include "platform/log.h"
#include "platform/numbers.h"

namespace fs = std::filesystem;

namespace {

constexpr int layout = 1;            // of the table below; a higher number belongs to a newer game
constexpr int restFrames = 300;      // between two tries on a disk that fails
constexpr int lookFrames = 60;       // between two looks at the file, and at what the disk does not have yet
constexpr int copyFrames = 7200;     // between two copies of a new game, in its first session
constexpr int manyPages = 2000;      // in FILE-wal: time to move them into FILE, in the background
constexpr int tooManyPages = 20000;  // the game runs far faster than the disk: it has to wait

// How often this save was written stands in a number that the database leaves to its program.
constexpr const char* countOfWrites = "PRAGMA application_id";

// A call to the database that did not succeed.
struct Failure : std::runtime_error {
  Failure(int number, const char* text) : std::runtime_error(text), code(number) {}
  // The file is no database, or not one of ours.
  bool damage() const { return code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR; }
  int code;
};

struct NewerLayout {};

struct Close {
  void operator()(sqlite3* connection) const { sqlite3_close(connection); }
  void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};

// One open database file. Only who is to fill it may create it: an empty one would hide that a save is gone.
class Connection {
 public:
  explicit Connection(const fs::path& file, int create = 0) {
    // This kind keeps other programs out, and opens a file even when the disk has no room left.
    sqlite3* opened = nullptr;
    const int code = sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READWRITE | create, "unix-excl");
    handle_.reset(opened);
    check(code);
    sqlite3_busy_timeout(opened, 10000);
  }
  operator sqlite3*() const { return handle_.get(); }

  int check(int code) const {
    if (code != SQLITE_OK && code != SQLITE_ROW && code != SQLITE_DONE) {
      throw Failure(code, handle_ ? sqlite3_errmsg(handle_.get()) : sqlite3_errstr(code));
    }
    return code;
  }
  void run(const std::string& sql) const { check(sqlite3_exec(handle_.get(), sql.c_str(), nullptr, nullptr, nullptr)); }

 private:
  std::unique_ptr<sqlite3, Close> handle_;
};

// One prepared command, to be run any number of times. Texts are bytes here: nothing in them has a meaning.
class Statement {
 public:
  Statement(const Connection& connection, const char* sql) : connection_(connection) {
    sqlite3_stmt* prepared = nullptr;
    connection_.check(sqlite3_prepare_v3(connection_, sql, -1, SQLITE_PREPARE_PERSISTENT, &prepared, nullptr));
    handle_.reset(prepared);
  }
  bool next() { return connection_.check(sqlite3_step(handle_.get())) == SQLITE_ROW; }
  void run() {
    sqlite3_step(handle_.get());
    connection_.check(sqlite3_reset(handle_.get()));  // tells again how the step ended
  }

  void bind(int place, const std::string& text) {
    sqlite3_bind_text64(handle_.get(), place, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
  }
  void bind(int place, int32_t number) { sqlite3_bind_int(handle_.get(), place, number); }
  void bind(int place, float number) {
    if (number == number) {
      sqlite3_bind_double(handle_.get(), place, static_cast<double>(number));
    } else {  // the database knows no "not a number"
      sqlite3_bind_blob(handle_.get(), place, &number, sizeof number, SQLITE_TRANSIENT);
    }
  }

  int integer(int column) const { return sqlite3_column_int(handle_.get(), column); }
  std::string text(int column) const {
    const void* bytes = sqlite3_column_blob(handle_.get(), column);
    const auto size = static_cast<size_t>(sqlite3_column_bytes(handle_.get(), column));
    return size == 0 ? std::string() : std::string(static_cast<const char*>(bytes), size);
  }
  Store::Value value(int column) const {
    switch (sqlite3_column_type(handle_.get(), column)) {
      case SQLITE_INTEGER:
        return saturatingAdd(sqlite3_column_int64(handle_.get(), column), 0);
      case SQLITE_FLOAT:
        return static_cast<float>(sqlite3_column_double(handle_.get(), column));
      case SQLITE_BLOB: {
        float number = 0.0f;
        const std::string bytes = text(column);
        if (bytes.size() == sizeof number) std::memcpy(&number, bytes.data(), sizeof number);
        return number;
      }
      default:
        return text(column);
    }
  }

 private:
  const Connection& connection_;
  std::unique_ptr<sqlite3_stmt, Close> handle_;
};

fs::path beside(const fs::path& file, const std::string& ending) { return fs::path(file.native() + ending); }

// The file that a link leads to: what stands beside it is the same then, whichever way a game came.
fs::path behindLinks(fs::path file) {
  for (int links = 0; links < 40 && fs::is_symlink(file); ++links) file = file.parent_path() / fs::read_symlink(file);
  return fs::weakly_canonical(file);
}

bool isGone(const fs::path& file) {
  std::error_code error;
  return fs::status(file, error).type() == fs::file_type::not_found;
}

bool hasContent(const fs::path& file) {
  std::error_code missing;
  const auto size = fs::file_size(file, missing);
  return !missing && size > 0;
}

// Waits until the disk has all of a file: by itself, the system takes half a minute, or more on a battery.
void sync(const fs::path& file) {
  const int opened = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
  ::fsync(opened);
  ::close(opened);
}

bool runs(const std::future<void>& work) {
  return work.valid() && work.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
}

// Makes one database file equal to another. A kill on the way leaves the target as it was.
void replicate(const Connection& source, const fs::path& to) {
  const Connection target(to, SQLITE_OPEN_CREATE);
  sqlite3_backup* backup = sqlite3_backup_init(target, "main", source, "main");
  if (!backup) target.check(sqlite3_errcode(target));
  sqlite3_backup_step(backup, -1);
  target.check(sqlite3_backup_finish(backup));
}

void checkPages(const Connection& connection) {
  Statement check(connection, "PRAGMA quick_check(1)");
  if (!check.next() || check.text(0) != "ok") throw Failure(SQLITE_CORRUPT, check.text(0).c_str());
}

// How often a save was written; 0 where there is none, or none that can be read now, and -1 where it is damaged.
int writesIn(const fs::path& file) try {
  if (!hasContent(file)) return 0;
  const Connection connection(file);
  checkPages(connection);
  Statement count(connection, countOfWrites);
  return count.next() ? count.integer(0) : 0;
} catch (const Failure& failure) {
  return failure.damage() ? -1 : 0;
}

// Renames a file that is not to be used, together with its latest frames; returns its new name.
std::string setAside(const fs::path& file, const std::string& as = "damaged") {
  fs::path kept;
  int number = 0;
  do {
    kept = beside(file, "-" + as + "-" + std::to_string(++number));
  } while (fs::exists(kept) || fs::exists(beside(kept, "-wal")));
  if (fs::exists(file)) fs::rename(file, kept);
  if (fs::exists(beside(file, "-wal"))) fs::rename(beside(file, "-wal"), beside(kept, "-wal"));
  return kept.filename().string();
}

}  // namespace

// The open save, with the commands that every frame needs.
struct SaveFile::Database {
  explicit Database(const fs::path& file) : connection(file, SQLITE_OPEN_CREATE) {
    moveFramesOnClose(false);  // what cannot be used stays as it is
    // A save is a plain table. What else a file may bring along could run without an end.
    sqlite3_db_config(connection, SQLITE_DBCONFIG_ENABLE_VIEW, 0, nullptr);
    sqlite3_db_config(connection, SQLITE_DBCONFIG_ENABLE_TRIGGER, 0, nullptr);
  }
  void moveFramesOnClose(bool yes) {
    sqlite3_db_config(connection, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, yes ? 0 : 1, nullptr);
  }
  // Another file stands where this one was opened.
  bool isReplaced() const {
    int moved = 0;
    std::error_code unknown;
    sqlite3_file_control(connection, "main", SQLITE_FCNTL_HAS_MOVED, &moved);
    return moved != 0 && fs::exists(sqlite3_db_filename(connection, "main"), unknown);
  }
  // How long FILE and FILE-wal are, how FILE begins, and the head of the latest page in FILE-wal, which sums up all
  // before it. It stays until this game writes or moves frames, or until somebody copies something over them.
  struct Looks {
    std::string file, frames;
    friend bool operator==(const Looks&, const Looks&) = default;
  };
  Looks looks() const {
    const auto look = [this](int which, sqlite3_int64 place) {
      sqlite3_file* opened = nullptr;  // to open it once more would cost the lock on it
      sqlite3_file_control(connection, "main", which, &opened);
      if (!opened->pMethods) return std::string();  // there are no frames yet
      sqlite3_int64 size = 0;
      std::string bytes(100, '\0');
      int code = opened->pMethods->xFileSize(opened, &size);
      if (code == SQLITE_OK) code = opened->pMethods->xRead(opened, bytes.data(), static_cast<int>(bytes.size()), place);
      if (code != SQLITE_OK && code != SQLITE_IOERR_SHORT_READ) throw Failure(code, sqlite3_errstr(code));
      return std::to_string(size) + bytes;
    };
    constexpr sqlite3_int64 head = 32, pageWithHead = 24 + 4096;  // in FILE-wal
    return {look(SQLITE_FCNTL_FILE_POINTER, 0),
            look(SQLITE_FCNTL_JOURNAL_POINTER, head + std::max(0, pages - 1) * pageWithHead)};
  }
  bool isOverwritten() const { return left && *left != looks(); }
  int number(const char* sql) {
    Statement statement(connection, sql);
    return statement.next() ? statement.integer(0) : 0;
  }

  void begin() {
    connection.run(
        "BEGIN; CREATE TABLE IF NOT EXISTS save (key TEXT PRIMARY KEY, value) WITHOUT ROWID; PRAGMA user_version = " +
        std::to_string(layout) + "; COMMIT");
  }

  // New frames go to FILE-wal without waiting for the disk; the background does, each second and when they are moved
  // into FILE.
  void prepare() {
    if (sqlite3_db_readonly(connection, "main")) throw Failure(SQLITE_READONLY, "the file is read-only");
    connection.run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA cache_size = -16000");
    const auto countPages = [](void* pages, sqlite3*, const char*, int count) {
      *static_cast<int*>(pages) = count;
      return SQLITE_OK;
    };
    sqlite3_wal_hook(connection, countPages, &pages);
    second = std::make_unique<Connection>(sqlite3_db_filename(connection, "main"));
    second->run(countOfWrites);  // opens FILE-wal, too
    put = std::make_unique<Statement>(connection, "INSERT OR REPLACE INTO save VALUES (?, ?)");
    erase = std::make_unique<Statement>(connection, "DELETE FROM save WHERE key = ?");
    moveFramesOnClose(true);
  }

  Connection connection;
  std::unique_ptr<Statement> put, erase;
  std::unique_ptr<Connection> second;  // for the background: opened there, it might be another file that came meanwhile
  int pages = 0;  // in FILE-wal
  std::optional<Looks> left;  // after the last commit; none while frames are moved
};

SaveFile::SaveFile(fs::path file, Store& store) : file_(std::move(file)), store_(store) {
  store_.saved_ = true;
  try {
    file_ = behindLinks(file_);
    if (lock()) open();
  } catch (const NewerLayout&) {
    turnOff("存档来自较新版本的游戏，请先更新游戏。存档没有改动。");
  } catch (const std::exception& failure) {
    diary::note("the save cannot be used: " + std::string(failure.what()));
    turnOff("无法写入存档：" + file_.string() + "。请检查磁盘空间和文件夹权限，再重新打开游戏。");
  }
}

SaveFile::~SaveFile() {
  if (background_.valid()) background_.wait();
  rest_ = look_ = 0;
  commit();
  if (background_.valid()) background_.wait();
  database_.reset();
  if (state_ == State::saving) noteWrites(0);
  if (lock_ >= 0) ::close(lock_);
}

// Keeps other games out; false when one of them was here first.
bool SaveFile::lock() {
  if (file_.has_parent_path()) fs::create_directories(file_.parent_path());
  if (lock_ >= 0) ::close(lock_);
  lock_ = ::open(beside(file_, "-lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
  if (lock_ < 0) throw std::system_error(errno, std::generic_category());
  if (::flock(lock_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;
  turnOff("游戏已经打开了，请回到那个窗口继续游戏。");
  return false;
}

// FILE-lock knows it too, since a save that lost its latest frames looks whole.
void SaveFile::noteWrites(int number) {
  [[maybe_unused]] const auto written = ::pwrite(lock_, &number, sizeof number, 0);  // else an earlier number stays
}

// Finds the best save there is: the file itself, else the copy, else a new one.
void SaveFile::open() {
  const fs::path copied = beside(file_, "-copy");
  int noted = 0;  // stays so unless the game was killed
  [[maybe_unused]] const auto read = ::pread(lock_, &noted, sizeof noted, 0);
  const bool hadFrames = fs::exists(beside(file_, "-wal"));
  Found found = load();
  const bool empty = store_.size() == 0;
  // Without FILE-wal, it may be an older save that the player has put back.
  if (found == Found::save && writes_ < noted && (hadFrames || empty)) {
    diary::note("the save lost its latest frames");
    if (empty || writes_ < writesIn(copied)) {  // the copy is newer now
      database_.reset();
      found = Found::damage;
    } else {
      tell("存档最后写入的部分已损坏，那部分进度已丢失。");
    }
  }
  if (found == Found::damage || (found == Found::nothing && hasContent(copied))) {
    const std::string kept = found == Found::damage ? "损坏的文件保留为 " + setAside(file_) + "。" : "";
    const std::string what = found == Found::damage ? "存档已损坏" : "存档不见了";
    found = restore();
    tell(what + (found == Found::save ? "，已恢复到最近一次备份的进度。" : "，也没有可用的备份，游戏将从头开始。") +
         kept);
  }
  if (found == Found::nothing) {
    database_ = std::make_unique<Database>(file_);
    database_->begin();
  }
  database_->prepare();
  noteWrites(writes_);
  if (store_.size() > 0) copy();
}

void SaveFile::copy() {
  inBackground([&save = *database_->second, to = beside(file_, "-copy")] { replicate(save, to); });
}

// Reads the file into the store.
SaveFile::Found SaveFile::load() try {
  if (!hasContent(file_)) return hasContent(beside(file_, "-wal")) ? Found::damage : Found::nothing;
  auto database = std::make_unique<Database>(file_);
  const int version = database->number("PRAGMA user_version");
  if (version > layout) throw NewerLayout();
  if (version == 0 && database->number("SELECT count(*) FROM sqlite_schema") == 0) return Found::nothing;

  checkPages(database->connection);
  Store::Map values;
  Statement rows(database->connection, "SELECT key, value FROM save");
  while (rows.next()) values.emplace(rows.text(0), rows.value(1));
  store_.clear();
  store_.cleared_ = false;
  store_.values_ = std::move(values);
  writes_ = database->number(countOfWrites);
  database_ = std::move(database);
  return Found::save;
} catch (const Failure& failure) {
  if (!failure.damage()) throw;
  diary::note("the save is damaged: " + std::string(failure.what()));
  return Found::damage;
}

// Puts the copy in the place of a save that is gone.
SaveFile::Found SaveFile::restore() {
  const fs::path copied = beside(file_, "-copy");
  if (!hasContent(copied)) return Found::nothing;
  try {
    replicate(Connection(copied), file_);
    if (load() == Found::save) return Found::save;
  } catch (const Failure& failure) {
    if (!failure.damage()) throw;
  }
  setAside(copied);
  setAside(file_);
  return Found::nothing;
}

// Closes the file, and leaves its latest frames where they are.
void SaveFile::letGo() {
  if (background_.valid()) background_.wait();
  if (database_) database_->moveFramesOnClose(false);
  database_.reset();
}

// Somebody deleted or replaced the file, or its whole folder: all of the store goes into a new one. False when another
// game was faster.
bool SaveFile::beginAnew() try {
  if (background_.valid()) background_.wait();
  // What stands there now must not get the latest frames of this save.
  if (database_ && database_->isReplaced()) {
    database_->connection.run("PRAGMA wal_checkpoint(TRUNCATE)");
  } else if (database_ && database_->isOverwritten() && database_->looks().frames == database_->left->frames) {
    fs::remove(beside(file_, "-wal"));
  }
  letGo();
  if (!lock()) return false;
  if (const int writes = writesIn(file_); writes != 0 && writes != writes_) {
    tell("游戏运行时，存档文件被改动了。改动后的文件保留为 " + setAside(file_, "other") + "，现在的进度会继续保存。");
  }
  auto database = std::make_unique<Database>(file_);
  database->begin();
  database->prepare();
  database_ = std::move(database);
  store_.cleared_ = true;
  for (const auto& [key, value] : store_.values_) store_.changed_.insert(key);
  if (store_.held_)
    for (const auto& [key, value] : *store_.held_) store_.changed_.insert(key);
  return true;
} catch (const std::system_error& failure) {
  throw Failure(SQLITE_CANTOPEN, failure.what());
}

void SaveFile::commit() {
  ++sinceCopy_;
  const bool changed = store_.cleared_ || !store_.changed_.empty();
  if (state_ == State::off || (rest_ > 0 && --rest_ > 0)) return;
  const bool due = --look_ <= 0;
  if (!changed && !due) return;
  if (due) look_ = lookFrames;
  try {
    const bool gone = isGone(file_);
    const bool anew = gone || !database_ || database_->isReplaced() || database_->isOverwritten();
    if (anew && !beginAnew()) return;
    if (anew || changed) write();
    database_->left = isBusy() ? std::nullopt : std::optional(database_->looks());
    if (due && !runs(syncing_) && std::exchange(synced_, writes_) != writes_) {
      syncing_ = std::async([frames = beside(file_, "-wal")] { sync(frames); });
    }
    if (!anew && !changed) return;
    if (gone) tell("游戏运行时，存档被删除了。进度已重新写入：" + file_.string());
  } catch (const Failure& failure) {
    rest_ = restFrames;
    if (failure.code != SQLITE_FULL) letGo();  // a disk that was away comes back with other files
    if (state_ == State::waiting) return;
    state_ = State::waiting;
    diary::note("the save cannot be written: " + std::string(failure.what()));
    tell(std::string(failure.code == SQLITE_FULL ? "磁盘已满" : "磁盘写入出错") +
         "，暂时无法保存进度。请检查磁盘空间，先不要关闭游戏：恢复正常后会自动保存。");
    return;
  }
  if (state_ == State::waiting) {
    state_ = State::saving;
    tell("存档已恢复正常，进度已保存。");
  }
  if (young_ && sinceCopy_ > copyFrames) {
    sinceCopy_ = 0;
    copy();
  }
  if (database_->pages > manyPages) {
    database_->left.reset();
    inBackground([&save = *database_->second] { save.run("PRAGMA wal_checkpoint"); });
    if (database_->pages > tooManyPages) background_.wait();
  }
}

// Writes all changes or none, and then forgets them.
void SaveFile::write() {
  const Connection& connection = database_->connection;
  Statement& put = *database_->put;
  Statement& erase = *database_->erase;
  const int writes = saturatingAdd(writes_, 1);
  connection.run("BEGIN IMMEDIATE");
  try {
    connection.run(countOfWrites + (" = " + std::to_string(writes)));
    if (store_.cleared_) connection.run("DELETE FROM save");
    for (const std::string& key : store_.changed_) {
      const Store::Value* value = store_.settled(key);
      Statement& change = value ? put : erase;
      change.bind(1, key);
      if (value) std::visit([&](const auto& each) { put.bind(2, each); }, *value);
      change.run();
    }
    connection.run("COMMIT");
  } catch (const Failure&) {
    sqlite3_exec(connection, "ROLLBACK", nullptr, nullptr, nullptr);  // unless the database did so itself
    if (database_->left) database_->left = database_->looks();  // what did not fit may have made FILE-wal longer
    throw;
  }
  young_ = young_ || store_.cleared_;
  store_.changed_.clear();
  store_.cleared_ = false;
  noteWrites(writes_ = writes);
}

std::string SaveFile::takeNews() { return std::exchange(news_, {}); }

void SaveFile::tell(const std::string& text) { news_ += (news_.empty() ? "" : "\n") + text; }

void SaveFile::turnOff(const std::string& reason) {
  state_ = State::off;
  database_.reset();
  const bool unread = store_.size() == 0 && hasContent(file_);
  tell(reason + "现在继续玩，" + (unread ? "会从头开始，" : "") + "进度不会保存。");
}

bool SaveFile::isBusy() const { return runs(background_); }

// One piece of work at a time, on a connection of its own; what finds the place taken is asked for again later.
void SaveFile::inBackground(std::function<void()> work) {
  if (isBusy()) return;
  background_ = std::async([work = std::move(work)] {
    try {
      work();
    } catch (const std::exception& failure) {
      diary::note("the save's background work failed: " + std::string(failure.what()));
    }
  });
}
