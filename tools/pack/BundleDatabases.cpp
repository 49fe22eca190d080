/*
 * Splits finished bundles into those that ship and those that are downloaded, and writes a
 * database of them for each storage. The writer reads the groups once, when it is made; Write then
 * takes each draft of a storage, and the first group that fits its name sends it to the downloads,
 * while a draft without a group goes into the package. The finished database is loaded again and
 * checked before it is packed. Problems are gathered in the run and stop nothing here. The drafts
 * lose their bytes on the way, so a storage can be written only once.
 */
#include "tools/pack/BundleDatabases.h"

#include <fnmatch.h>

#include <algorithm>
#include <set>

#include "assets/bundles/AssetBundleDatabase.h"
#include "assets/bundles/AssetBundleDatabaseValidator.h"
#include "assets/resources/SpecialDirectories.h"
#include "assets/resources/Sugar.h"
#include "engine/io/Md5.h"
#include "engine/object/FieldsJson.h"
#include "net/MainCdnUrlRoot.h"

namespace {

struct Group {
    std::string name;
    EnumLoaderType storage = EnumLoaderType::Ui;
    int32_t priority = 0;
    std::vector<std::string> bundles;
    bool isPlainFile = false;  // no database lists them: td/scene/x is fetched as scene/x.jpg
    void ListFields(Fields& f) {
        f("storage", storage)("priority", priority)("bundles", bundles)("plain", isPlainFile);
    }
};

class DatabaseWriter {
public:
    explicit DatabaseWriter(PackRun& run) : run(run) { ReadGroups(); }

    void Write(BundleStorage& storage) {
        AssetBundleDatabase database;
        AssetBundleGroupConfig& shipped = database.AddGroupConfig("local", EnumAssetBundleLocation::Local, 0);
        for (auto& [name, draft] : storage.drafts) {
            const Group* group = GroupOf(storage, name);
            if (group && group->isPlainFile) {
                // Without a slash in the name, npos + 1 is 0 and the whole name stays.
                run.AddDownload(downloadFolder + name.substr(name.find('/') + 1) + ".jpg", std::move(draft.bytes));
                continue;
            }
            // The digest and the size in RecordBundle must be taken before the bytes are moved
            // away below.
            const std::string bundle = name + AssetBundleSpec::AssetBundleExt, digest = Md5Text(draft.bytes);
            RecordBundle(database, storage, draft, bundle, digest);
            if (group) {
                database.AddGroupConfig(group->name, EnumAssetBundleLocation::Remote, group->priority)
                    .AddAssetBundleName(bundle);
                // The file is called by its digest, so changed bytes get a new path and equal ones
                // share theirs.
                run.AddDownload(downloadFolder + storage.folder + "_remote/" + digest, std::move(draft.bytes));
            } else {
                shipped.AddAssetBundleName(bundle);
                run.AddFile(shippedFolder + storage.folder + "/" + bundle, std::move(draft.bytes));
            }
        }
        std::string bytes = database.Save();
        // This reads the bytes as Save gave them, so it comes before SugarStream.
        CheckDatabase(storage, bytes);
        run.AddFile(shippedFolder + storage.database,
                    SugarHelper::SugarStream(/*isAssetBundle=*/false, /*needDeflected=*/true, bytes, /*version=*/2));
    }

private:
    static constexpr const char* groupsFile = "groups.txt";

    void ReadGroups() {
        for (const ContentEntry& entry : ParseContentText(run.Read(groupsFile), groupsFile, run.problems)) {
            Group group;
            group.name = entry.words;
            // An entry without JSON keeps the defaults and has no patterns, so it fits no bundle.
            // A problem's line is counted from its entry: 2 in an entry at 12 is reported as 14.
            for (const FieldsJson::Problem& problem : FieldsJson::Read(group, entry.json.empty() ? "{}" : entry.json))
                run.Complain(groupsFile, entry.line + problem.line, problem.what);
            groups.push_back(std::move(group));
        }
    }

    const Group* GroupOf(const BundleStorage& storage, const std::string& name) const {
        const auto matches = [&](const std::string& pattern) { return fnmatch(pattern.c_str(), name.c_str(), 0) == 0; };
        for (const Group& group : groups)
            if (group.storage == storage.type && std::ranges::any_of(group.bundles, matches)) return &group;
        return nullptr;
    }

    void RecordBundle(AssetBundleDatabase& database, const BundleStorage& storage, const BundleDraft& draft,
                      const std::string& bundle, const std::string& digest) const {
        database.AddDigest2AssetNameMapping(bundle, digest);
        database.SetAssetBundleSize(bundle, static_cast<int32_t>(draft.bytes.size()));
        if (draft.needed.empty()) return;
        database.AddDirectDependencies(bundle, draft.needed);
        database.AddAllDependencies(bundle, AllNeeded(storage, draft));
    }

    // What is needed by something else comes before it.
    std::vector<std::string> AllNeeded(const BundleStorage& storage, const BundleDraft& draft) const {
        std::vector<std::string> all;
        // The bundle itself counts as seen, so a circle that leads back to it doesn't list it
        // among its own needs.
        std::set<std::string> seen{draft.name + AssetBundleSpec::AssetBundleExt};
        AddNeeded(storage, draft, seen, all);
        return all;
    }
    static void AddNeeded(const BundleStorage& storage, const BundleDraft& draft, std::set<std::string>& seen,
                          std::vector<std::string>& all) {
        constexpr size_t endingLength = std::string_view(AssetBundleSpec::AssetBundleExt).size();
        for (const std::string& name : draft.needed) {
            if (!seen.insert(name).second) continue;
            // Drafts are kept by name without the ending, but needed names have it, and must have
            // it for this cut. One that is no draft of this storage is listed but not followed.
            const auto other = storage.drafts.find(name.substr(0, name.size() - endingLength));
            if (other != storage.drafts.end()) AddNeeded(storage, other->second, seen, all);
            // Added only after its own needs: if a needs b and b needs c, the list for a is c, b.
            all.push_back(name);
        }
    }

    // No bundle may depend on a downloaded one, as those are requested one by one.
    void CheckDatabase(const BundleStorage& storage, const std::string& bytes) {
        AssetBundleDatabase database;
        database.LoadFromStream(Make<MemoryStream>(bytes));
        AssetBundleDatabaseRef2RemoteGroupValidator validator;
        if (!validator.Validate(database)) run.Complain(storage.content, 0, validator.GetDetails());
    }

    PackRun& run;
    std::vector<Group> groups;
    // Must stay above the two folders below, as members are initialized in the order they are
    // declared.
    const std::string platformFolder = std::string(LocalSpecialDirectorySpec::PlatformName) + "/";
    const std::string shippedFolder = LocalSpecialDirectorySpec::LocalBundleFolder + platformFolder;
    const std::string downloadFolder = PublishedPath("bundles/") + platformFolder;
};

}  // namespace

void WriteBundleDatabases(PackRun& run, std::span<BundleStorage> storages) {
    // One writer serves all storages, so a problem in the groups is reported once and not for each
    // storage.
    DatabaseWriter writer(run);
    for (BundleStorage& storage : storages) writer.Write(storage);
}
