#pragma once
// For tests: packs content of their own and makes it the package that the client reads, until the engine stops.
//
//   PackedContent content({{"ui/shop/prefab/shopview.template", "shopview {\"open\": true}"}});

#include <gtest/gtest.h>

#include "app/ContentTypes.h"
#include "assets/resources/SpecialDirectories.h"
#include "engine/io/Files.h"
#include "engine/test/EngineTest.h"
#include "tools/pack/Packer.h"

class PackedContent {
public:
    // By path in content/. With problems nothing is packed.
    explicit PackedContent(const std::map<std::string, std::string>& files) {
        AddContentTypes();
        Files::Remove(folder);
        for (const auto& [path, text] : files) Files::Write(folder + "/content/" + path, text);
        for (const ContentProblem& problem : PackContent(folder + "/content", folder + "/package"))
            problems.push_back(problem.Text());
        AssetBundleSpec::SetPackagePath(folder + "/package");
    }

    // Those files, and of the client's own what every window needs.
    static std::map<std::string, std::string> WithWindows(std::map<std::string, std::string> files) {
        for (const char* shared :
             {"parts", "motifs", "texts/en", "ui/common_0", "ui/uicommon", "ui/uiactionbarviews", "ui/uialertviewitems",
              "ui/toastview", "ui/uieffects", "ui/loadingwindow/res", "ui/guide/sprites"})
            for (const Files::Found& file : Files::FilesIn(SourcePath("content/") + shared, /*withSubfolders=*/true))
                files.emplace(file.path.substr(SourcePath("content/").size()), Files::Read(file.path).value());
        return files;
    }

    std::string folder = Files::DataFolder() + "/packed";
    std::vector<std::string> problems;
};
