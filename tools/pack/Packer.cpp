/*
 * Packs a content folder into the client's archive and a folder of downloads. A run indexes the
 * sources under paths without their subject folders, then goes through the steps in order; each
 * reads sources and what earlier steps made, and adds files or problems. Output is written only
 * after the last step, and only if no problem came up.
 */
#include "tools/pack/Packer.h"

#include <zlib.h>

#include <algorithm>
#include <filesystem>

#include "assets/resources/ResourceLoader.h"
#include "assets/resources/Sugar.h"
#include "engine/core/Log.h"
#include "engine/core/Sort.h"
#include "engine/io/Bytes.h"
#include "engine/io/Files.h"
#include "tools/pack/PackSteps.h"

namespace {

// Cuts out each folder whose name begins with an underscore: in ui/_heroes/shop/a.png the first
// slash moves start to 3, then eight characters go and ui/shop/a.png is left. A file's own name
// may begin with one, as no slash follows it.
std::string WithoutSubjectFolders(std::string path) {
    size_t start = 0;
    for (size_t slash = path.find('/'); slash != path.npos; slash = path.find('/', start)) {
        if (path[start] == '_')
            path.erase(start, slash + 1 - start);
        else
            start = slash + 1;
    }
    return path;
}

}  // namespace

PackRun::PackRun(const std::string& contentFolder, std::string cacheFolder)
    : content(contentFolder), cache(std::move(cacheFolder)) {
    for (const Files::Found& file : Files::FilesIn(content, /*withSubfolders=*/true)) {
        const std::string place = file.path.substr(content.size() + 1), path = WithoutSubjectFolders(place);
        // The first file keeps the path. NameSubjectFoldersInProblems later puts its place there,
        // so the problem names both files.
        if (!sources.try_emplace(path, place).second)
            Complain(path, 0, "another subject folder has a file of this name: " + place);
    }
}

void PackRun::NameSubjectFoldersInProblems() {
    for (ContentProblem& problem : problems)
        if (const auto source = sources.find(problem.file); source != sources.end()) problem.file = source->second;
}

std::vector<std::string> PackRun::FilesIn(const std::string& folder) const {
    std::vector<std::string> paths;
    for (const auto& [path, place] : sources)
        if (path.starts_with(folder + "/")) paths.push_back(path);
    for (const auto& [path, bytes] : made)
        if (path.starts_with(folder + "/")) paths.push_back(path);
    // Only listings leave out what was taken; Read and Has still find it.
    std::erase_if(paths, [&](const std::string& path) { return taken.contains(path); });
    std::sort(paths.begin(), paths.end());
    return paths;
}

std::string PackRun::Read(const std::string& path) const {
    // A made file wins over a source of the same path. What is missing or can't be read comes back
    // as empty text.
    if (const auto ready = made.find(path); ready != made.end()) return ready->second;
    const auto source = sources.find(path);
    return source == sources.end() ? "" : Files::Read(content + "/" + source->second).value_or("");
}

std::string PackRun::Take(const std::string& path) {
    taken.insert(path);
    return Read(path);
}

std::string PackRun::Remembered(const std::string& digest, const std::function<std::string()>& make) const {
    if (cache.empty()) return make();
    // What is kept comes back unexamined, even when it is empty, so a digest that leaves out an
    // input brings back old results.
    if (std::optional<std::string> kept = Files::Read(cache + "/" + digest)) return *kept;
    std::string bytes = make();
    Files::Write(cache + "/" + digest, bytes);  // where that fails, the next run makes it again
    return bytes;
}

void PackPlainFiles(PackRun& run) {
    std::string key = run.Read(ResourceLoader::ContainerKeyPath);
    Sugars::SetKey(key);
    run.AddFile(ResourceLoader::ContainerKeyPath, key);
    for (const std::string& path : run.FilesIn("data")) run.AddFile(path, run.Read(path));
}

// ---- archive ----

namespace {

constexpr size_t maxFiles = 0xFFFF;
constexpr uint16_t zipVersion = 20, namesAreUtf8 = 0x800;
// The day is in the lowest five bits, the month in the next four, the years since 1980 above: 1 +
// (1 << 5) is 0x21. A fixed date lets the same content give the same bytes.
constexpr uint16_t firstOfJanuary1980 = 0x21;

// The fields that the local header and the directory have in common.
void WriteFacts(ByteWriter& to, const std::string& name, const std::string& bytes) {
    // A longer file would lose its upper bits here, but MakeArchive throws as soon as it has added
    // the bytes.
    uint32_t size = static_cast<uint32_t>(bytes.size());
    to.Write(zipVersion);
    to.Write(namesAreUtf8);
    to.Write<uint16_t>(0);  // stored
    to.Write<uint16_t>(0);  // midnight
    to.Write(firstOfJanuary1980);
    to.Write(static_cast<uint32_t>(crc32(0, reinterpret_cast<const Bytef*>(bytes.data()), size)));
    to.Write(size);
    to.Write(size);
    to.Write(static_cast<uint16_t>(name.size()));
    to.Write<uint16_t>(0);  // no extra field
}

}  // namespace

std::string MakeArchive(const std::map<std::string, std::string>& files) {
    if (files.size() > maxFiles) throw std::length_error("an archive holds no more than 65,535 files");
    ByteWriter archive, directory;
    for (const auto& [name, bytes] : files) {
        uint32_t offset = static_cast<uint32_t>(archive.bytes.size());
        archive.Put("PK\x03\x04");
        WriteFacts(archive, name, bytes);
        archive.Put(name);
        archive.Put(bytes);
        // Checked after each file, so that the next offset and the directory's start also fit into
        // 32 bits.
        if (archive.bytes.size() > UINT32_MAX) throw std::length_error("an archive holds no more than 4 GiB");

        directory.Put("PK\x01\x02");
        directory.Write(zipVersion);
        WriteFacts(directory, name, bytes);
        directory.Put(std::string(10, '\0'));  // no comment, and no attributes
        directory.Write(offset);
        directory.Put(name);
    }
    uint32_t start = static_cast<uint32_t>(archive.bytes.size());
    archive.Put(directory.bytes);
    // The length is given because the text would otherwise end at its first zero byte.
    archive.Put(std::string_view("PK\x05\x06\0\0\0\0", 8));
    archive.Write(static_cast<uint16_t>(files.size()));
    archive.Write(static_cast<uint16_t>(files.size()));
    archive.Write(static_cast<uint32_t>(directory.bytes.size()));
    archive.Write(start);
    archive.Write<uint16_t>(0);
    return std::move(archive.bytes);
}

// ---- the run ----

namespace {

// Other users run the program, and serve what it downloads.
bool Publish(const std::string& path, const std::string& bytes) {
    using std::filesystem::perms;
    if (!Files::Write(path, bytes)) return false;
    std::error_code ignored;
    std::filesystem::permissions(path, perms::group_read | perms::others_read, std::filesystem::perm_options::add,
                                 ignored);
    return true;
}

}  // namespace

std::vector<ContentProblem> PackContent(const std::string& contentFolder, const std::string& output) {
    PackRun run(contentFolder, output + "-cache");
    for (PackStep step : PackSteps()) {
        try {
            step(run);
        } catch (const std::exception& error) {
            // A step that throws becomes one more problem and the others still run, so that one
            // run can report them all.
            run.Complain(contentFolder, 0, error.what());
        }
    }
    run.NameSubjectFoldersInProblems();
    // Sorted after the renaming, so that the order follows the names that people see.
    SortByKey(run.problems, [](const ContentProblem& problem) { return std::tie(problem.file, problem.line); });
    // An earlier package and its downloads stay as they were.
    if (!run.problems.empty()) return run.problems;

    std::map<std::string, std::string> files;
    for (auto& [path, bytes] : run.package) files[ZipResourceManager::PathRoot + path] = std::move(bytes);
    if (!Publish(output, MakeArchive(files))) run.Complain(output, 0, "can't be written");
    // Without this, downloads that are no longer in the content would still be offered.
    Files::Remove(output + "-server");
    for (const auto& [path, bytes] : run.downloads)
        if (!Publish(output + "-server/" + path, bytes)) run.Complain(path, 0, "can't be written");
    return run.problems;
}
