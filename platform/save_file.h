// Keeps a store on disk, so that no rule ever has to think of saving.
//
// The game loop calls commit() at the end of each frame. What changed since the last one is written in one step, so
// that what belongs together is saved together: a kill at any moment loses at most the current frame, a power cut the
// last moments. What is deleted or replaced while the game runs is written anew.
//
// Beside FILE itself may stand FILE-wal (the latest frames), FILE-copy (the save as of the last good start; as of some
// minutes ago where a new game began since), FILE-lock (held by the running game; knows how often it wrote the save, so
// that frames that are lost are missed), FILE-damaged-1, -2, ... (what could not be read; never deleted) and
// FILE-other-1, -2, ... (what took its place while the game ran; never deleted).
#pragma once

#include <filesystem>
#include <functional>
#include <future>
#include <memory>
#include <string>

#include "platform/store.h"

class SaveFile {
 public:
  enum class State {
    saving,   // all is well
    waiting,  // the disk is full or fails: the changes are kept in memory and written as soon as it works again
    off,      // nothing is saved, and the file is left alone: let the player choose between leaving and playing on
  };

  // Opens the file, or begins a new one, and fills the empty store with it.
  SaveFile(std::filesystem::path file, Store& store);
  ~SaveFile();
  SaveFile(const SaveFile&) = delete;
  SaveFile& operator=(const SaveFile&) = delete;

  // Writes what changed; costs nothing when nothing did.
  void commit();

  State state() const { return state_; }
  // What the player must be told now, in the player's words; mostly "". Every text is handed out once.
  std::string takeNews();

 private:
  struct Database;
  enum class Found { save, nothing, damage };

  bool lock();
  void open();
  void letGo();
  bool beginAnew();
  Found load();
  Found restore();
  void write();
  void copy();
  void noteWrites(int number);
  void tell(const std::string& text);
  void turnOff(const std::string& reason);
  bool isBusy() const;
  void inBackground(std::function<void()> work);

  std::filesystem::path file_;
  Store& store_;
  State state_ = State::saving;
  std::string news_;
  int rest_ = 0;  // frames until the next try
  int look_ = 0;  // frames until it makes sure that the file is still there, and on the disk
  bool young_ = false;  // a new game began: the copy of the start knows nothing of it
  int sinceCopy_ = 0;   // frames
  int lock_ = -1;
  int writes_ = 0;  // of this save, since it began
  int synced_ = 0;  // how many of them no power cut can take
  std::unique_ptr<Database> database_;
  std::future<void> background_;
  std::future<void> syncing_;  // apart: frames are written and moved meanwhile
};
