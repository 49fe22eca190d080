// Bundles. Under content/ui/ and content/scene/ a file is a bundle of its own, named by its path:
//
//   ui/mailsystem/prefab/mailcell.template   mailsystem/prefab/mailcell
//   ui/mailsystem.views                      mailsystem/prefab/NAME for each of its roots
//   ui/activity/jigsaw.views                 activity/prefab/NAME
//   ui/hudview/res/...                       hudview/res, with all files of the folder
//   ui/common_60/sprites/...                 common_60/prefab/common_60, a sprite collection of all pictures in it
//
// A .asset file lists assets: a class, a name (the file's, when it has none), fields. A picture x.png is the texture x,
// and the sprite x unless x.asset defines that one:
//
//   Sprite {"texture": "frame_round", "border": [12, 12, 12, 12]}
//
// names.txt in a folder adds bundles without sources: open templates, or copies of other bundles. In the names of the
// copied assets, the new name replaces the bundle's: hut and paint_dark become tower_1 and tower_1_dark.
//
//   mailreadview = open
//   tower_[1-40] = hut paint
//
// A reference in a text is the name of an asset of the same bundle, of a sprite in a collection, of a template's
// bundle, or "hudview/res:frame".

#include <algorithm>
#include <list>
#include <set>

#include "assets/resources/SpecialDirectories.h"
#include "assets/sprites/SpriteCollection.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/Template.h"
#include "engine/core/LiveObjects.h"
#include "engine/io/Md5.h"
#include "engine/object/FieldsJson.h"
#include "engine/text/Parse.h"
#include "tools/pack/BundleDatabases.h"
#include "tools/pack/PackSteps.h"
#include "tools/pack/TemplateExpander.h"

namespace {

// Turns the files of the UI and the scene into bundles, in passes that share their maps.
// Collecting names the assets and puts them into drafts; only then are fields and template trees
// read, since a reference may name an asset that is collected later. Lists of names then add
// copies and open templates, and at last the drafts become bytes, the databases and the sprite
// table. Drafts are held by address from the first pass to the last, and template sources are
// views into parsed entries that the packer owns, so neither may go away in between.
struct FilePath {
    explicit FilePath(const std::string& path) {
        // Without a slash or a dot rfind gives npos, and adding 1 makes that 0. The max keeps a
        // dot in a folder's name from starting an ending. In "a/sprites/x.png" name is 10 and dot
        // 12, so the base has 12 - 1 - 10 = 1 letter.
        size_t name = path.rfind('/') + 1, dot = std::max(path.rfind('.') + 1, name);
        folder = path.substr(0, name ? name - 1 : 0);
        base = path.substr(name, dot == name ? path.npos : dot - 1 - name);
        ending = dot == name ? "" : path.substr(dot);
    }
    std::string folder, base, ending;
};

std::string LastName(const std::string& folder) { return folder.substr(folder.rfind('/') + 1); }
std::string Above(const std::string& folder) {
    size_t slash = folder.rfind('/');
    return slash == folder.npos ? "" : folder.substr(0, slash);
}
std::string CollectionIn(const std::string& folder) { return folder + "/prefab/" + LastName(folder); }
// All files of a folder "res" share a bundle.
std::string BundleOf(const FilePath& path) {
    // Only the folder right above the file counts: hudview/res/a/b.png is not in hudview/res but
    // in a bundle hudview/res/a/b.
    if (LastName(path.folder) == "res") return path.folder;
    return path.folder + (path.folder.empty() ? "" : "/") + path.base;
}
// What the template of a bundle is called.
std::string ObjectName(const std::string& bundle) {
    // The last part of "hudview/res" would be "res", so the folder above it gives the name
    // "hudview".
    return LastName(bundle.ends_with("/res") ? Above(bundle) : bundle);
}

class BundlePacker {
public:
    explicit BundlePacker(PackRun& run) : run(run) {}

    // The order matters: ReadFields and ReadTemplate look assets up among the drafts, so both
    // storages must be collected before. ReadNames comes after them, so a text can't refer to a
    // bundle that only names.txt makes. PackDraft needs draftOf to be complete.
    void Pack() {
        for (const std::string& file : run.FilesIn("parts")) ReadParts(file);
        for (BundleStorage& storage : storages) Collect(storage);
        for (const ListedAsset& each : listed) ReadFields(each);
        for (const FoundTemplate& each : templates) ReadTemplate(each);
        for (const auto& [path, storage] : nameLists) ReadNames(path, *storage);
        for (BundleStorage& storage : storages)
            for (auto& [name, draft] : storage.drafts) PackDraft(storage, draft);
        WriteBundleDatabases(run, storages);
        WriteSpriteTable();
    }

private:
    // What has fields to be read. That must wait until all assets are there, as they name each other.
    struct ListedAsset {  // in a .asset file
        Ref<Asset> asset;
        std::string file, json;
        int line;
        BundleDraft* draft;
    };
    struct FoundTemplate {
        Ref<Template> asset;
        std::string file;
        TemplateSource source;
        BundleDraft* draft;
    };

    void ReadParts(const std::string& file) {
        for (TemplateSource source : ReadSources(file))
            if (!sources.try_emplace(NameOfEntry(source[0]), source).second)
                run.Complain(file, source[0].line, "another part has this name: " + NameOfEntry(source[0]));
    }

    // ---- all bundles and their objects, still without fields ----

    void Collect(BundleStorage& storage) {
        for (const std::string& file : run.FilesIn(storage.content)) {
            const FilePath path(file.substr(storage.content.size() + 1));
            if (path.base == "names" && path.ending == "txt")
                nameLists.emplace_back(file, &storage);
            else if (path.ending == "views")
                AddViews(storage, file, path);
            else if (LastName(path.folder) == "sprites")
                AddSprite(AddDraft(storage, CollectionIn(Above(path.folder)), file), file, path);
            else
                AddFile(AddDraft(storage, BundleOf(path), file), file, path);
        }
    }

    // Several files can share a draft, as in a folder "res" or a collection. The first one creates
    // it, is named in its complaints and has the name checked; the others get it back at once.
    BundleDraft& AddDraft(BundleStorage& storage, const std::string& name, const std::string& file) {
        BundleDraft& draft = storage.drafts[name];
        if (!draft.name.empty()) return draft;
        draft.name = name;
        draft.file = file;
        if (std::any_of(name.begin(), name.end(), [](char c) { return c >= 'A' && c <= 'Z'; }))
            run.Complain(file, 0, "names of bundles are written in lower case: " + name);
        // One set serves both storages, so a scene bundle can't bear the name of a UI bundle
        // either.
        if (!names.insert(name).second) run.Complain(file, 0, "another bundle has this name: " + name);
        // Views go by the last part alone: a/prefab/cell and b/prefab/cell would both be "cell".
        // Bundles that end in /res are left out, as they all share that part.
        if (storage.type == EnumLoaderType::Ui && !name.ends_with("/res"))
            if (const auto [other, isNew] = viewNames.emplace(LastName(name), name); !isNew)
                run.Complain(file, 0, "a view couldn't tell " + name + " from " + other->second);
        return draft;
    }

    // Names the asset and notes its draft, so that FindAssets and PackDraft can find it. Code that
    // fills a draft without this method must enter the assets in draftOf itself, as AddNamed does.
    // The file is a base name here, not a path.
    void AddAsset(BundleDraft& draft, const Ref<Asset>& asset, const std::string& name, const std::string& file,
                  std::string bytes = "") {
        asset->SetName(name);
        draftOf[asset.Raw()] = &draft;
        draft.assets.push_back({asset, name, file, std::move(bytes)});
    }

    std::vector<TemplateSource> ReadSources(const std::string& file) {
        return SplitAtRoots(parsed.emplace_back(ParseContentText(run.Read(file), file, run.problems)));
    }

    void AddViews(BundleStorage& storage, const std::string& file, const FilePath& path) {
        std::string folder = path.folder.empty() ? path.base : path.folder;
        // mailsystem.views lies in no folder and gives mailsystem/prefab; activity/jigsaw.views
        // gives activity/prefab. A deeper a/b/jigsaw.views keeps a/b, without another /prefab.
        if (folder.find('/') == folder.npos) folder += "/prefab";
        for (TemplateSource source : ReadSources(file)) {
            const std::string name = NameOfEntry(source[0]);
            BundleDraft& draft = AddDraft(storage, folder + "/" + name, file);
            if (!draft.assets.empty()) run.Complain(file, source[0].line, draft.name + " is in " + draft.file + " too");
            // With the file in its key, a root can be called by its bare name from templates of
            // the same file; see findSource.
            sources[file + ":" + name] = source;
            AddTemplate(draft, name, file, source);
        }
    }

    void AddTemplate(BundleDraft& draft, const std::string& name, const std::string& file, TemplateSource source) {
        Ref<Template> asset = Make<Template>();
        AddAsset(draft, asset, name, name);
        templates.push_back({asset, file, source, &draft});
        // The mailcell of mailsystem/prefab/mailcell is found by the bundle's name alone; a
        // template frame in hudview/res needs "hudview/res:frame".
        sources[LastName(draft.name) == name ? draft.name : draft.name + ":" + name] = source;
    }

    void AddFile(BundleDraft& draft, const std::string& file, const FilePath& path) {
        if (path.ending == "asset") return AddListed(draft, file, path);
        const AssetType* type = AssetTypes::FindByEnding(path.ending);
        if (!type) return run.Complain(file, 0, "nothing reads files that end in ." + path.ending);
        Ref<Asset> asset = type->make();
        if (Cast<Template>(asset) != nullptr) {
            const std::vector<TemplateSource> roots = ReadSources(file);
            // Only the first root is used. An empty file still gives a template, with an empty
            // source.
            if (roots.size() > 1) run.Complain(file, roots[1][0].line, "a second root: " + roots[1][0].words);
            return AddTemplate(draft, path.base, file, roots.empty() ? TemplateSource() : roots[0]);
        }
        std::string bytes = run.Read(file);
        if (!run.IsMade(file)) CheckReadable(*type, bytes, file);
        AddAsset(draft, asset, path.base, path.base, std::move(bytes));
        if (Ptr<Texture> texture = Cast<Texture>(asset); texture != nullptr) AddSpriteOf(draft, texture);
    }

    void CheckReadable(const AssetType& type, const std::string& bytes, const std::string& file) {
        try {
            // The key is made of the contents and the ending, so a moved picture keeps its key,
            // while the same bytes under another ending get their own.
            run.Remembered(Md5Text(bytes) + "." + FilePath(file).ending, [&] {
                // Reads into an object that is thrown away, as only a failure counts. The asset in
                // the draft gets the bytes unread.
                type.make()->ReadBytes(bytes);
                return "";
            });
        } catch (const std::exception& error) {
            run.Complain(file, 0, error.what());
        }
    }

    void AddSpriteOf(BundleDraft& draft, Ptr<Texture> texture) {
        // Relies on the .asset file being gathered before the picture; if it came after, the draft
        // would hold two sprites of one name.
        for (const PackedAsset& each : draft.assets)
            if (each.name == texture->Name() && Cast<Sprite>(each.asset) != nullptr)
                return;  // its own .asset came first
        Ref<Sprite> sprite = Make<Sprite>();
        FieldList fields(*sprite);
        const Field* field = fields.Find("texture");
        field->type->setReference(field->member, texture.Raw());
        AddAsset(draft, sprite, texture->Name(), texture->Name());
    }

    void AddListed(BundleDraft& draft, const std::string& file, const FilePath& path) {
        for (ContentEntry& entry : ParseContentText(run.Read(file), file, run.problems)) {
            size_t blank = entry.words.find(' ');
            const AssetType* type = AssetTypes::Find(entry.words.substr(0, blank));
            // Templates are refused, as their trees are read by ReadTemplate and not as plain
            // fields.
            if (!type || type->name == std::string_view("Template")) {
                run.Complain(file, entry.line, "there is no kind of asset " + entry.words.substr(0, blank));
                continue;
            }
            Ref<Asset> asset = type->make();
            // "Sprite button_red" gives the name button_red; a lone "Sprite" has no blank, so its
            // asset is called like the file.
            AddAsset(draft, asset, blank == entry.words.npos ? path.base : entry.words.substr(blank + 1), path.base);
            listed.push_back({asset, file, std::move(entry.json), entry.line, &draft});
        }
    }

    // The first file of a folder also makes the bundle's template, a node with the collection, as
    // asset 0; AddFile then adds the file's own assets behind it.
    void AddSprite(BundleDraft& draft, const std::string& file, const FilePath& path) {
        if (draft.assets.empty()) {
            std::string name = LastName(draft.name);
            Ref<Template> object = Make<Template>();
            object->SetTree(Make<Node>(name));
            object->Tree()->Add<SpriteCollection>();
            AddAsset(draft, object, name, name);
        }
        // Another file may have made a bundle of this name before. Then asset 0 is no template
        // with a collection, and the picture is refused.
        Ptr<Template> object = Cast<Template>(draft.assets[0].asset);
        Ptr<SpriteCollection> collection =
            object != nullptr && object->Tree() ? object->Tree()->Get<SpriteCollection>() : nullptr;
        if (collection == nullptr)
            return run.Complain(file, 0, "another bundle has its collection's name: " + draft.name);
        size_t before = draft.assets.size();
        AddFile(draft, file, path);
        // A picture can add a texture and a sprite at once, and a .asset file several sprites, so
        // all that AddFile has just added is looked through.
        for (size_t i = before; i < draft.assets.size(); ++i) {
            Ptr<Sprite> sprite = Cast<Sprite>(draft.assets[i].asset);
            if (sprite == nullptr) continue;
            collection->sprites.push_back(sprite);
            // Texts name these sprites without a bundle, so a name must be unique among all
            // collections; the first sprite keeps it.
            auto [other, isNew] = collected.try_emplace(sprite->Name(), sprite);
            if (!isNew)
                run.Complain(file, 0,
                             "the sprite " + sprite->Name() + " is in " + draftOf[other->second.Raw()]->name + " too");
        }
    }

    // ---- their fields ----

    void ReadFields(const ListedAsset& entry) {
        if (entry.json.empty()) return;
        // A picture x gives a texture x and a sprite x. Both are offered to the field in turn, and
        // its type decides which one it takes; false means that none fits.
        auto set = [&](const std::string& wanted, const FieldType& type, void* field) {
            for (const Ref<Asset>& each : FindAssets(*entry.draft, wanted))
                if (type.setReference(field, each.Raw())) return true;
            return false;
        };
        for (const FieldsJson::Problem& problem : FieldsJson::Read(*entry.asset, entry.json, set))
            run.Complain(entry.file, entry.line + problem.line, problem.what);
    }

    void ReadTemplate(const FoundTemplate& found) {
        const auto findSource = [&](const std::string& name) {
            // The plain name is tried first, so a part or a bundle of that name goes before a root
            // of the same file. An empty source stands for none.
            for (const std::string& key : {name, found.file + ":" + name})
                if (const auto source = sources.find(key); source != sources.end()) return source->second;
            return TemplateSource();
        };
        const std::vector<ContentEntry> entries =
            ExpandTemplate(found.source, findSource, found.file.starts_with("ui/"), found.file, run.problems);
        for (const ContentEntry& entry : entries) CheckTextKeys(found.file, entry);
        found.asset->ReadEntries(entries, found.file, run.problems,
                                 [&](const std::string& wanted) { return FindAssets(*found.draft, wanted); });
    }

    void CheckTextKeys(const std::string& file, const ContentEntry& entry) {
        constexpr std::string_view mark = "\"@";
        // Only strings that begin with @ count. In {"text": "@ok"} the mark is at 9, the key
        // starts at 11 and the next quote is at 13, so the key is "ok".
        for (size_t at = entry.json.find(mark); at != std::string::npos; at = entry.json.find(mark, at + 1)) {
            const size_t start = at + mark.size();
            const std::string key = entry.json.substr(start, entry.json.find('"', start) - start);
            if (!run.textKeys.contains(key)) run.Complain(file, entry.line, "there is no text " + key);
        }
    }

    // All of them for an empty name.
    static void AddAssetsOf(const BundleDraft& draft, const std::string& name, std::vector<Ref<Asset>>& found) {
        for (const PackedAsset& each : draft.assets)
            if (name.empty() || each.name == name) found.push_back(each.asset);
    }

    // Gives all candidates and leaves the choice to the caller. ReadFields takes the first that
    // fits, so the order counts: the same bundle, then the collections, then bundles by name.
    // "hudview/res:frame" skips the same bundle and looks for frame in hudview/res. Without a
    // colon the whole text is also tried as a bundle's name, and then all assets of that bundle
    // are candidates.
    std::vector<Ref<Asset>> FindAssets(const BundleDraft& from, const std::string& text) {
        std::vector<Ref<Asset>> found;
        const size_t colon = text.find(':');
        const std::string name = colon == text.npos ? "" : text.substr(colon + 1);
        if (colon == text.npos) AddAssetsOf(from, text, found);
        if (auto sprite = collected.find(text); sprite != collected.end()) found.push_back(sprite->second);
        for (const BundleStorage& storage : storages)
            if (auto draft = storage.drafts.find(text.substr(0, colon)); draft != storage.drafts.end())
                AddAssetsOf(draft->second, name, found);
        return found;
    }

    // ---- bundles without sources (names.txt) ----

    void ReadNames(const std::string& file, BundleStorage& storage) {
        const std::string text = run.Read(file);
        int line = 0;
        for (std::string_view each : Split(text, '\n')) {
            ++line;
            each = Trim(each);
            if (!each.empty() && each[0] != '#') ReadNameLine(each, storage, file, line);
        }
    }

    void ReadNameLine(std::string_view text, BundleStorage& storage, const std::string& file, int line) {
        const size_t equals = text.find('=');
        if (equals == text.npos) return run.Complain(file, line, "it must say what serves " + std::string(text));
        // Names in a list are relative to its folder: in ui/city/names.txt both sides of "hut_2 =
        // hut" get "city/" in front.
        std::string folder = FilePath(file.substr(storage.content.size() + 1)).folder;
        if (!folder.empty()) folder += "/";
        std::vector<Original> originals;
        // "open" adds no original, and AddNamed takes an empty list as the wish for an open
        // template.
        for (std::string_view word : Split(Trim(text.substr(equals + 1)), ' '))
            if (word != "open") originals.push_back(OriginalOf(word, folder));
        for (const std::string& name : SpreadName(std::string(Trim(text.substr(0, equals)))))
            AddNamed(storage, folder + name, originals, file, line);
    }

    // A bundle to copy, and what comes before the names of the copied assets: "citytile_+tile", or only "tile".
    struct Original {
        std::string prefix, bundle;
    };
    static Original OriginalOf(std::string_view word, const std::string& folder) {
        const size_t plus = word.find('+');
        if (plus == word.npos) return {"", folder + std::string(word)};
        return {std::string(word.substr(0, plus)), folder + std::string(word.substr(plus + 1))};
    }

    void AddNamed(BundleStorage& storage, const std::string& bundle, const std::vector<Original>& originals,
                  const std::string& file, int line) {
        const std::string name = ObjectName(bundle);
        // An earlier line of a list counts as well: of two lines for one bundle the first wins,
        // without a complaint.
        if (storage.drafts.contains(bundle)) return;  // it has sources
        std::vector<PackedAsset> assets;
        if (originals.empty()) {
            Ref<Template> open = Make<Template>();
            open->ReadText(name + " {\"open\": true}", file, run.problems);
            assets.push_back({open, name, name, ""});
        }
        // All copies are gathered before the draft is made, so an original that isn't found leaves
        // no half-filled bundle behind.
        for (const Original& original : originals) {
            const std::vector<PackedAsset> copies = CopiesOf(original, storage, name, file, line);
            if (copies.empty()) return;
            assets.insert(assets.end(), copies.begin(), copies.end());
        }
        BundleDraft& draft = AddDraft(storage, bundle, file);
        // A copied asset already has its original's draft here and keeps it, so references to it
        // still lead to the original bundle. Only a new open template gets this draft.
        for (const PackedAsset& each : assets) draftOf.try_emplace(each.asset.Raw(), &draft);
        draft.assets = std::move(assets);
    }

    // Its assets under a new name. None, after a complaint, if there are no such assets.
    std::vector<PackedAsset> CopiesOf(const Original& original, const BundleStorage& storage, const std::string& name,
                                      const std::string& file, int line) {
        // Copies come from the same storage only, but also from bundles that an earlier line of a
        // list has made.
        const auto draft = storage.drafts.find(original.bundle);
        if (draft == storage.drafts.end()) {
            run.Complain(file, line, "there is no template " + original.bundle);
            return {};
        }
        const std::string oldName = ObjectName(original.bundle);
        std::vector<PackedAsset> copies;
        // Assets whose names begin otherwise are left out. The copies share the asset, which keeps
        // its own name; only the bundle's entry gets the new one.
        for (const PackedAsset& each : draft->second.assets)
            if (each.name.starts_with(oldName))
                copies.push_back(
                    {each.asset, original.prefix + name + each.name.substr(oldName.size()), name, each.bytes});
        if (copies.empty()) run.Complain(file, line, "nothing in " + original.bundle + " bears its name");
        return copies;
    }

    // ---- writing ----

    void PackDraft(BundleStorage& storage, BundleDraft& draft) {
        // Tells in which bundle a shown asset lies. at() throws for an asset that isn't in
        // draftOf, so whatever fills drafts must enter its assets there.
        auto bundleOf = [&](const Asset& asset) {
            const std::string& other = draftOf.at(&asset)->name;
            // A storage knows only its own bundles, so this finds references between UI and scene.
            // The name is returned even so, and packing goes on to find further problems.
            if (!storage.drafts.contains(other))
                run.Complain(draft.file, 0,
                             "it shows " + asset.Name() + " from " + other + ", which scenes and UI don't share");
            return other + AssetBundleSpec::AssetBundleExt;
        };
        draft.bytes = PackBundle(draft.name + AssetBundleSpec::AssetBundleExt, draft.assets, bundleOf, draft.needed);
    }

    void WriteSpriteTable() {
        OrderedMap<std::string, std::string> table;
        // A sprite in common_60/prefab/common_60 is entered with "common_60".
        for (const auto& [name, sprite] : collected) table[name] = LastName(draftOf[sprite.Raw()]->name);
        run.AddFile(std::string(LocalSpecialDirectorySpec::ConfigFolder) + SpritePathHelperGame::File,
                    SpritePathHelperGame::Write(table));
    }

    PackRun& run;
    // The order counts: the UI is collected and searched first, so a name in both is complained of
    // at the scene's file.
    BundleStorage storages[2] = {{EnumLoaderType::Ui, "ui", "ui", "ui_database.cfg", {}},
                                 {EnumLoaderType::Scene, "scene", "moba", "moba_database.cfg", {}}};
    std::set<std::string> names;                     // of all bundles
    std::map<std::string, std::string> viewNames;    // the UI's bundles by the last parts of their names
    std::map<const Counted*, BundleDraft*> draftOf;  // by asset
    std::map<std::string, Ref<Sprite>> collected;    // by name, of all collections
    std::vector<ListedAsset> listed;
    std::list<std::vector<ContentEntry>> parsed;    // owns the entries of `sources`
    std::map<std::string, TemplateSource> sources;  // parts by name, templates by bundle and as "file:root"
    std::vector<FoundTemplate> templates;
    std::vector<std::pair<std::string, BundleStorage*>> nameLists;
};

}  // namespace

void PackBundles(PackRun& run) { BundlePacker(run).Pack(); }
