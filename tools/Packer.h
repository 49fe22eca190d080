#pragma once
// Turns content/ into what the client reads:
//
//   OUTPUT               the package: an archive with everything that ships with the client
//   OUTPUT-server/       what a content server offers for download, under the paths of its addresses
//
// Whatever is wrong in content/ is found in one run. The steps stand in PackSteps.cpp.

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/ContentText.h"

class PackRun {
public:
    explicit PackRun(std::string contentFolder) : content(std::move(contentFolder)) {}

    // Paths of files in content/ that begin with a folder, in order.
    std::vector<std::string> FilesIn(const std::string& folder) const;
    std::string Read(const std::string& path) const;

    // A file that a step has made for those after it, as if it lay in content/.
    void AddContent(const std::string& path, std::string bytes) { made[path] = std::move(bytes); }
    void AddFile(const std::string& path, std::string bytes) { package[path] = std::move(bytes); }
    void AddDownload(const std::string& path, std::string bytes) { downloads[path] = std::move(bytes); }
    void Complain(const std::string& file, int line, std::string what) { problems.push_back({file, line, what}); }

    std::vector<ContentProblem> problems;
    std::map<std::string, std::string> package, downloads;  // by path, so that the same content gives the same package

private:
    std::string content;
    std::map<std::string, std::string> made;
};

using PackStep = void (*)(PackRun& run);
const std::vector<PackStep>& PackSteps();

// Writes nothing when there are problems. The engine must be running, as fields and classes are asked for.
std::vector<ContentProblem> PackContent(const std::string& contentFolder, const std::string& output);
// An archive of stored files.
std::string MakeArchive(const std::map<std::string, std::string>& files);
