/*
 * Reads, writes, locks and lists files with POSIX calls and std::filesystem. Write fills a
 * temporary file beside the target and renames it over the target. If the process dies in between,
 * the temporary file stays, and RemoveRemains later finds it through FilesIn and knows it by the
 * name that Write gives. Failures are told by the return value or a line in the log, but
 * ProgramFolder can throw.
 */
#include "engine/io/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "engine/core/Log.h"
#include "engine/text/Utf.h"

std::string Files::DataFolder() {
    std::string folder;  // an empty variable counts as none
    // KEL_DATA is taken as it is and goes first; the two others get a folder of their own below
    // them.
    if (const char* own = std::getenv("KEL_DATA"); own && *own)
        folder = own;
    else if (const char* shared = std::getenv("XDG_DATA_HOME"); shared && *shared)
        folder = std::string(shared) + "/kel";
    else if (const char* home = std::getenv("HOME"))
        folder = std::string(home) + "/.local/share/kel";
    std::error_code ignored;                                   // whoever writes there says what failed
    // create_directories answers true only if it made the folder, so the permissions of one that
    // was there already stay as they are.
    if (std::filesystem::create_directories(folder, ignored))  // the player's account stands in it
        std::filesystem::permissions(folder, std::filesystem::perms::owner_all, ignored);
    return folder;
}

std::string Files::ProgramFolder() { return std::filesystem::read_symlink("/proc/self/exe").parent_path(); }

bool Files::Exists(const std::string& path) {
    std::error_code missing;
    return std::filesystem::is_regular_file(path, missing);
}

// Without a FileStream: shared objects belong to the main thread, and workers read files too.
std::optional<std::string> Files::Read(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return {};
    std::string bytes;
    char piece[64 * 1024];
    // Starts at 1 just to enter the loop. 0 is the end of the file, and a read that a signal
    // interrupted is tried again. A folder can be opened but not read, so it ends with -1 and
    // gives none.
    ssize_t count = 1;
    while (count > 0 || (count < 0 && errno == EINTR)) {
        count = read(file, piece, sizeof piece);
        if (count > 0) bytes.append(piece, static_cast<size_t>(count));
    }
    close(file);
    if (count < 0) return {};
    return bytes;
}

namespace {

constexpr const char* temporaryEnding = ".new";

// Whether Write gives such a name to a file that isn't complete yet.
bool IsTemporary(std::string_view path) {
    // "a/save.77.new" loses its ending, and "77" behind the last dot is the process: true.
    // "save.new" has no second dot, so `process` is the whole rest and not shorter than `path`:
    // false. "save..new" leaves it empty: false.
    if (!path.ends_with(temporaryEnding)) return false;
    path.remove_suffix(std::string_view(temporaryEnding).size());
    const std::string_view process = path.substr(path.rfind('.') + 1);
    return process.size() < path.size() && !process.empty() && std::ranges::all_of(process, IsDigit);
}

bool WriteAll(const std::string& path, std::string_view bytes) {
    // Only the owner may read and write the file, and the rename in Write keeps that for the final
    // one.
    int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) return false;
    bool good = true;
    while (good && !bytes.empty()) {
        ssize_t written = write(file, bytes.data(), bytes.size());
        good = written >= 0 || errno == EINTR;
        // A write may take just a part of the bytes; the loop goes on with the rest.
        if (written > 0) bytes.remove_prefix(static_cast<size_t>(written));
    }
    // The bytes must be on the disk before Write renames the file, or a power cut could leave the
    // new name with incomplete content.
    good = good && fsync(file) == 0;
    // close comes first in the condition, so that it also happens after a failure.
    return close(file) == 0 && good;
}

}  // namespace

bool Files::Write(const std::string& path, std::string_view bytes) {
    // Another copy of the program may be writing it, too.
    const std::string temporary = path + "." + std::to_string(getpid()) + temporaryEnding;
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    if (WriteAll(temporary, bytes) && std::rename(temporary.c_str(), path.c_str()) == 0) return true;
    // Logged before unlink, which could change errno.
    Log::Error("{0} can't be written: {1}", path, std::strerror(errno));
    unlink(temporary.c_str());
    return false;
}

void Files::Remove(const std::string& path) {
    std::error_code error;
    // A path that isn't there is no error, so nothing is logged for it.
    std::filesystem::remove_all(path, error);
    if (error) Log::Error("{0} can't be removed: {1}", path, error.message());
}

bool Files::Lock(const std::string& path) {
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    const int file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);  // open until the end: that is the lock
    // Doesn't wait for the lock. The lock belongs to this one opening of the file, so a second
    // call in the same process answers false as well. Only EWOULDBLOCK, which means that somebody
    // holds it, counts as a refusal.
    return flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;       // some disks know no locks
}

void Files::RemoveRemains(const std::string& folder, int64_t beforeUtcMs) {
    // The age spares files that another running copy is still writing.
    for (const Found& file : FilesIn(folder, /*withSubfolders=*/true))
        if (IsTemporary(file.path) && file.writtenMs < beforeUtcMs) unlink(file.path.c_str());
}

// Different texts can get the same name: "a/b" and "a.b" both become "a_b".
std::string Files::SafeName(std::string_view text) {
    std::string name(text);
    for (char& c : name)
        if (!IsLetter(c) && !IsDigit(c) && c != '-') c = '_';
    return name.empty() ? "_" : name;
}

std::vector<Files::Found> Files::FilesIn(const std::string& folder, bool withSubfolders) {
    std::vector<Found> found;
    std::error_code ignored;
    // With an error code, a folder that can't be opened gives the end at once instead of an
    // exception.
    for (std::filesystem::recursive_directory_iterator at(folder, ignored), end; at != end; at.increment(ignored)) {
        // Must be said anew for each entry, before the iterator moves on and would step into it.
        if (!withSubfolders) at.disable_recursion_pending();
        struct stat facts;
        // stat follows links, so a link to a file counts as a file, with that file's times.
        if (stat(at->path().c_str(), &facts) != 0 || !S_ISREG(facts.st_mode)) continue;
        const auto ms = [](const timespec& time) { return time.tv_sec * 1000 + time.tv_nsec / 1'000'000; };
        found.push_back({at->path(), ms(facts.st_atim), ms(facts.st_mtim)});
    }
    // The system lists a folder in no certain order.
    std::sort(found.begin(), found.end(), [](const Found& a, const Found& b) { return a.path < b.path; });
    return found;
}
