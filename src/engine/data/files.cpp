/*
 * Gives access to files by paths relative to the data folder, and finds the folder of assets.
 * InDataFolder turns the paths given to the file functions into full ones, and failures mostly
 * come back as false plus a text with path and reason. Write puts content in place by way of a
 * temporary file, and Copy builds on it. The two folders are plain globals without a lock, so they
 * should be set before other threads use them.
 */
#include "engine/data/files.h"

#include <SDL.h>
#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <system_error>

namespace Files {
namespace {

namespace fs = std::filesystem;

// Empty means not set: DataFolder then asks SDL and keeps the answer, while Asset uses its
// default.
std::string dataFolder, assetFolder;

std::string Absolute(const std::string& folder) {
  // Empty stays empty, so passing "" to a setter restores the default.
  if (folder.empty()) return "";
  std::error_code error;
  // From /home, "saves/../data/" becomes "/home/data". Trailing slashes go because callers add
  // their own; a lone "/" remains.
  fs::path path = fs::absolute(folder, error).lexically_normal();
  std::string text = error ? folder : path.string();
  while (text.size() > 1 && text.back() == '/') text.pop_back();
  return text;
}

// Takes ownership of a path allocated by SDL.
std::string TakeSdlPath(char* path) {
  // If SDL finds no path, the current folder stands in.
  std::string text = path ? path : ".";
  SDL_free(path);
  return Absolute(text);
}

// An installed game has its assets beside the executable; one in a build folder uses the source tree's.
std::string DefaultAssetFolder() {
  const std::string installed = TakeSdlPath(SDL_GetBasePath()) + "/assets";
#ifdef DUNREVEL_ASSETS
  std::error_code error;
  if (!fs::is_directory(installed, error) && fs::is_directory(DUNREVEL_ASSETS, error)) return DUNREVEL_ASSETS;
#endif
  return installed;
}

// Returns false so that callers can report and return in one expression.
bool Fail(std::string& failure, const std::string& path, int error) {
  failure = fmt::format("{}: {}", path, std::generic_category().message(error));
  return false;
}

// Owns a file descriptor. Close() reports whether closing succeeded.
class Descriptor {
 public:
  // O_CLOEXEC keeps the file from leaking into programs started later; the umask narrows the 0666.
  Descriptor(const std::string& path, int flags) : number(open(path.c_str(), flags | O_CLOEXEC, 0666)) {}
  ~Descriptor() { Close(); }
  Descriptor(const Descriptor&) = delete;
  Descriptor& operator=(const Descriptor&) = delete;
  bool Close() {
    int closing = number;
    // Cleared before closing, so that the destructor after an explicit Close can't close the
    // number again, which may by then belong to another file.
    number = -1;
    return closing < 0 || close(closing) == 0;
  }
  int number;
};

bool WriteAll(int file, std::string_view content) {
  while (!content.empty()) {
    ssize_t written = write(file, content.data(), content.size());
    // A signal arrived before anything was written; the same bytes are tried again.
    if (written < 0 && errno == EINTR) continue;
    if (written < 0) return false;
    // write may take less than it was given: after 4 of 10 bytes, the loop goes on with the other
    // 6.
    content.remove_prefix(size_t(written));
  }
  return true;
}

// A rename survives a power cut only once its folder is flushed. EINVAL: the file system doesn't support
// that.
bool FlushFolder(const std::string& path) {
  Descriptor folder(fs::path(path).parent_path().string(), O_RDONLY | O_DIRECTORY);
  return folder.number >= 0 && (fsync(folder.number) == 0 || errno == EINVAL);
}

}  // namespace

const std::string& DataFolder() {
  if (dataFolder.empty()) dataFolder = TakeSdlPath(SDL_GetPrefPath("", "dunrevel"));
  return dataFolder;
}
void SetDataFolder(std::string folder) { dataFolder = Absolute(folder); }

// Absolute paths pass unchanged, so a path may go through here twice, as when Write hands its
// folder to MakeFolder.
std::string InDataFolder(std::string_view relative) {
  if (relative.starts_with('/')) return std::string(relative);
  return fmt::format("{}/{}", DataFolder(), relative);
}

DataFolderLock::DataFolderLock() {
  std::string ignored;  // the first save reports it
  // The folder must exist before it can be opened, and the lock is on the folder itself, with no
  // lock file.
  MakeFolder(DataFolder(), ignored);
  descriptor_ = open(DataFolder().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  // Only a lock that someone else holds counts. If the folder can't be opened or locking fails
  // otherwise, this stays false. The lock lasts as long as the descriptor is open.
  heldByAnother_ = descriptor_ >= 0 && flock(descriptor_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

DataFolderLock::~DataFolderLock() {
  if (descriptor_ >= 0) close(descriptor_);
}

bool Exists(const std::string& path) {
  std::error_code error;
  // Only a definite "not found" counts as missing; a path that can't be examined, say for lack of
  // permission, is taken to exist.
  return fs::status(InDataFolder(path), error).type() != fs::file_type::not_found;
}

bool Read(const std::string& path, std::string& content, std::string& failure) {
  std::string full = InDataFolder(path);
  Descriptor file(full, O_RDONLY);
  if (file.number < 0) return Fail(failure, full, errno);
  struct stat status {};
  if (fstat(file.number, &status) != 0) return Fail(failure, full, errno);
  // Checked before the buffer is allocated.
  if (status.st_size > MaxReadSize) return Fail(failure, full, EFBIG);
  std::string read(size_t(status.st_size), '\0');
  for (size_t length = 0;;) {
    // Read one byte past the expected size to detect the end.
    if (length == read.size()) read.resize(length + 1);
    // For a file of 5 bytes the first read gets 5, the buffer grows to 6, and the next read gets
    // 0, which is the end. A file that grows meanwhile is read on.
    ssize_t got = ::read(file.number, read.data() + length, read.size() - length);
    if (got < 0 && errno == EINTR) continue;
    if (got < 0) return Fail(failure, full, errno);
    length += size_t(got);
    if (got > 0) continue;
    read.resize(length);
    // Assigned at the very end, so a failed read leaves the caller's content as it was.
    content = std::move(read);
    return true;
  }
}

bool Write(const std::string& path, std::string_view content, std::string& failure) {
  // The temporary file lies in the same folder because rename can't cross file systems. It
  // replaces the target in one step, so readers see the old content or the new, not a mixture.
  std::string full = InDataFolder(path), temporary = full + ".tmp";
  if (!MakeFolder(fs::path(full).parent_path().string(), failure)) return false;
  Descriptor file(temporary, O_WRONLY | O_CREAT | O_TRUNC);
  if (file.number < 0) return Fail(failure, temporary, errno);
  // The order matters: content must be on disk before the rename, or a power cut could leave the
  // new name with incomplete data.
  if (!WriteAll(file.number, content) || fsync(file.number) != 0 || !file.Close() ||
      rename(temporary.c_str(), full.c_str()) != 0) {
    // Saved first, since unlink may overwrite errno.
    int error = errno;
    unlink(temporary.c_str());
    return Fail(failure, full, error);
  }
  // A failure here is reported although the new file is already in place.
  return FlushFolder(full) || Fail(failure, full, errno);
}

bool Delete(const std::string& path, std::string& failure) {
  std::string full = InDataFolder(path);
  // A file that is already gone counts as deleted.
  return unlink(full.c_str()) == 0 || errno == ENOENT || Fail(failure, full, errno);
}

// Holds the whole file in memory, so Read's size limit applies; the target is replaced as in
// Write.
bool Copy(const std::string& from, const std::string& to, std::string& failure) {
  std::string content;
  return Read(from, content, failure) && Write(to, content, failure);
}

// An existing target file is replaced.
bool Rename(const std::string& from, const std::string& to, std::string& failure) {
  std::string source = InDataFolder(from), target = InDataFolder(to);
  if (rename(source.c_str(), target.c_str()) != 0) return Fail(failure, source, errno);
  return FlushFolder(target) || Fail(failure, target, errno);
}

bool MakeFolder(const std::string& path, std::string& failure) {
  std::error_code error;
  std::string full = InDataFolder(path);
  fs::create_directories(full, error);
  // A folder that already exists is no error.
  return !error || Fail(failure, full, error.value());
}

std::vector<std::string> Below(const std::string& folder, std::vector<std::string>& failures) {
  std::vector<std::string> files;
  fs::path root = InDataFolder(folder);
  std::error_code error;
  fs::recursive_directory_iterator at(root, error), end;
  for (; !error && at != end; at.increment(error))
    if (at->is_regular_file()) files.push_back(at->path().lexically_relative(root).generic_string());
  // The files found before the error are still returned.
  if (error) failures.push_back(fmt::format("{}: {}", root.string(), error.message()));
  // Directories list their files in no fixed order; sorting gives callers a stable one.
  std::sort(files.begin(), files.end());
  return files;
}

bool ModifiedAt(const std::string& path, Clock::Instant& instant) {
  std::error_code error;
  auto time = fs::last_write_time(InDataFolder(path), error);
  if (error) return false;
  // File times may count from another epoch, so they are converted to the system clock before
  // being cut to the precision of Instant.
  instant = std::chrono::time_point_cast<Clock::Instant::duration>(fs::file_time_type::clock::to_sys(time));
  return true;
}

std::string Asset(std::string_view relative) {
  // Worked out once, on the first call; a folder set later still takes precedence.
  static const std::string usual = DefaultAssetFolder();
  return fmt::format("{}/{}", assetFolder.empty() ? usual : assetFolder, relative);
}
void SetAssetFolder(std::string folder) { assetFolder = Absolute(folder); }

}  // namespace Files
