#pragma once
// Turns content/ into what the client reads:
//
//   OUTPUT               the package: an archive with everything that ships with the client
//   OUTPUT-server/       what a content server offers for download, under the paths of its addresses
//   OUTPUT-cache/        what needn't be made again; delete it after a change to how pictures are drawn
//
// One run reports all problems in content/. The steps are listed in PackSteps.cpp.

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/ContentText.h"

class PackRun {
public:
    explicit PackRun(const std::string& contentFolder, std::string cacheFolder = "");

    // The files in a folder of content/, sorted by path. Paths leave out subject folders such as _heroes/: the steps
    // don't know of them.
    std::vector<std::string> FilesIn(const std::string& folder) const;
    std::string Read(const std::string& path) const;
    bool Has(const std::string& path) const { return made.contains(path) || sources.contains(path); }
    bool IsMade(const std::string& path) const { return made.contains(path); }  // by an earlier step
    std::string Take(const std::string& path);  // reads a source and hides it from later steps
    // Keeps slow results between runs. `digest` covers everything that the result depends on. Workers may ask, no two
    // at once for the same.
    std::string Remembered(const std::string& digest, const std::function<std::string()>& make) const;

    // Gives later steps a file, as if it were in content/.
    void AddContent(const std::string& path, std::string bytes) { made[path] = std::move(bytes); }
    // What comes out: files of the package, and those that a content server offers.
    void AddFile(const std::string& path, std::string bytes) { package[path] = std::move(bytes); }
    void AddDownload(const std::string& path, std::string bytes) { downloads[path] = std::move(bytes); }
    void Complain(const std::string& file, int line, std::string what) { problems.push_back({file, line, what}); }
    void NameSubjectFoldersInProblems();  // so that people find the files

    std::vector<ContentProblem> problems;
    std::set<std::string> textKeys;                         // that have an English text
    std::map<std::string, std::string> package, downloads;  // by path, so that the same content gives the same package

private:
    std::string content, cache;
    std::map<std::string, std::string> sources;  // where each lies in content/
    std::set<std::string> taken;
    std::map<std::string, std::string> made;
};

using PackStep = void (*)(PackRun& run);
const std::vector<PackStep>& PackSteps();

// Writes nothing when there are problems. The engine must be running, as fields and classes are asked for.
std::vector<ContentProblem> PackContent(const std::string& contentFolder, const std::string& output);
// An archive of stored files.
std::string MakeArchive(const std::map<std::string, std::string>& files);
