/*
 * Opens bundles by name, a downloaded file before the client's own, and keeps them open until
 * Destroy or DropMap. A download is marked while it is open; a mark found at the next start means
 * that the game ended with it, and the file is deleted. Downloaded maps are checked twice: their
 * classes and size as the bytes are read, their costs and rules once the template can be loaded.
 * What fails is deleted, so that the client's own map can take its place. Levels and scene objects
 * are clones, and their owners here destroy them.
 */
#include "towerdefence/game/assets/ABLoader.h"

#include <map>
#include <set>

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/Engine.h"
#include "engine/assets/Bundle.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/sound/AudioMixer.h"
#include "engine/time/Timer.h"
#include "engine/world/Camera.h"
#include "engine/world/WorldRenderer.h"
#include "towerdefence/game/entry/Main.h"
#include "towerdefence/game/monsters/BezierDrawLine.h"
#include "towerdefence/game/monsters/MonsterSpawManager.h"
#include "towerdefence/game/towers/Placement.h"
#include "towerdefence/game/ui/Tool.h"
#include "towerdefence/game/update/MonoTool.h"
#include "towerdefence/tables/BattleBeans.h"

namespace TD {
namespace {

// Maps that are part of the client. All others are downloaded before their first battle.
constexpr const char* shippedMaps[] = {"map_xiegui_prefab", "map_yizi_prefab"};
constexpr const char* sharedLooks = "res.jpg";  // downloaded maps may refer only to this bundle
// All that a downloaded map may consist of: it comes over plain http. Meshes, materials and clips are the client's own.
// content/README.md tells whoever draws one.
constexpr std::string_view partsOfMaps[] = {"Animator",       "BackAreaEff",  "BezierDrawLine", "BoxCollider",
                                            "Camera",         "MeshRenderer", "PlacementArea",  "PlacementAreaList",
                                            "SpriteRenderer", "Sprite",       "Template",       "Texture"};

// LoadAsset asks `downloaded` first; if that is null, the shipped one must be set.
struct OpenBundle {  // one of the two
    Ref<Bundle> downloaded;
    AssetBundleLoader::Loaded shipped;
};

struct Loader {
    // Open hands out pointers into this map. They survive when further bundles are added, but not
    // DropMap or Destroy.
    std::map<std::string, OpenBundle> bundles;
    Ref<Node> level;
};
Slot<Loader> loader;

// Declared ahead, as OpenDownloaded opens the shared bundle through it.
const OpenBundle* Open(const std::string& abName);

AssetBundleLocator LocatorOf(const std::string& abName) {
    // "scene/a.jpg" becomes "td/scene/a"; a name without ".jpg" is kept whole.
    return AssetBundleLocator::CreateWithFix("td/" + abName.substr(0, abName.rfind(".jpg")));
}

// An empty file beside a downloaded one that is open. If the game ends meanwhile, it is still there at the next start.
std::string MarkOf(const std::string& path) { return path + ".open"; }

void DeleteDownloaded(const std::string& path) {  // it can be had anew
    Files::Remove(path);
    // The mark must go with the file, or the next download would be taken for one that ended the
    // game.
    Files::Remove(MarkOf(path));
}

// Throws on the first breach; the Guard in OpenDownloaded turns that into a deleted file.
void CheckMap(const Bundle& map) {
    constexpr size_t mostBytes = 256 << 10;  // twenty times as many as the client's own have
    const std::vector<std::string> classes = map.Classes();
    for (const std::string& part : classes)
        if (!std::ranges::count(partsOfMaps, part)) throw BytesError("a map can't have " + part);
    if (std::ranges::count(classes, "Texture") > 1) throw BytesError("a map can't have several pictures");
    if (map.FieldsSize() > mostBytes) throw BytesError("a map can't be that large");
}

Ref<Bundle> ReadDownloaded(const std::string& abName) {
    // A file that can't be read counts as empty bytes.
    std::string bytes = Files::Read(ABLoader::DownloadPath(abName)).value_or("");
    const Ref<Bundle> bundle = Make<Bundle>(Make<MemoryStream>(std::move(bytes)), LocatorOf(abName).ToString());
    if (abName.starts_with("scene/")) CheckMap(*bundle);  // maps alone stand there
    return bundle;
}

bool OpenDownloaded(const std::string& abName) {
    const std::string path = ABLoader::DownloadPath(abName);
    if (!Files::Exists(path)) return false;
    // Comes before the file is read, so that a download which ended the game once isn't tried
    // again.
    if (ABLoader::HasEndedTheGame(abName)) {
        Log::Warning("The game ended while {0} was open: it is downloaded anew", abName);
        DeleteDownloaded(path);
        return false;
    }
    // A map finds its looks there, so they are opened first. The condition keeps the shared bundle
    // from opening itself without end.
    if (abName != sharedLooks) Open(sharedLooks);
    // Written before the bytes are read: if reading them ends the game, the mark is already there.
    Files::Write(MarkOf(path), "");
    Ref<Bundle> bundle;
    if (!Guard(abName, [&] { bundle = ReadDownloaded(abName); })) {
        DeleteDownloaded(path);
        return false;
    }
    loader->bundles[abName] = {bundle};
    return true;
}

bool OpenShipped(const std::string& abName) {
    const AssetBundleLocator locator = LocatorOf(abName);
    // The scene storage is asked first, and the first that knows the bundle wins.
    for (EnumLoaderType storage : {EnumLoaderType::Scene, EnumLoaderType::Ui})
        if (AssetBundleLoader::IsSupportedAssetBundle(storage, locator)) {
            loader->bundles[abName] = {nullptr, AssetBundleLoader::LoadAssetBundle(storage, locator)};
            return true;
        }
    return false;
}

const OpenBundle* Open(const std::string& abName) {
    // Each bundle is read once. A failure isn't kept, so a later call tries again, for instance
    // after a download.
    if (auto entry = loader->bundles.find(abName); entry != loader->bundles.end()) return &entry->second;
    if (OpenDownloaded(abName) || OpenShipped(abName)) return &loader->bundles[abName];
    Log::Warning("The bundle {0} can't be loaded", abName);
    return nullptr;
}

// What a map costs while it is played: a small file can show a thing, or look at all of them, thousands of times.
void CheckCosts(const Node& map) {
    constexpr size_t mostCameras = 3, mostSeats = 200, mostThings = 500, mostMaterials = 8, mostCorners = 300'000;
    const RefList<Camera> cameras = map.GetAllBelow<Camera>(/*inactiveToo=*/true);
    const Ptr<PlacementAreaList> seats = map.GetBelow<PlacementAreaList>(/*inactiveToo=*/true);
    // Also guards the lines after it: the first camera is used for painting, and CheckRules relies
    // on the list of seats.
    if (cameras.empty() || !seats) throw BytesError("a map without a camera, or without a list of its seats");
    if (cameras.size() > mostCameras) throw BytesError("a map can't have so many cameras");
    // The list may name more seats than the tree holds, or fewer, so the larger number counts.
    if (std::max(seats->Areas.size(), map.GetAllBelow<PlacementArea>(/*inactiveToo=*/true).size()) > mostSeats)
        throw BytesError("a map can't have so many seats");

    const RefList<WorldRenderer> things = map.GetAllBelow<WorldRenderer>(/*inactiveToo=*/true);
    if (things.size() > mostThings) throw BytesError("a map can't show so many things");
    size_t corners = 0;
    for (const Ref<WorldRenderer>& thing : things) {
        if (thing->SharedMaterials().size() > mostMaterials) throw BytesError("a thing can't have so many materials");
        std::vector<WorldPiece> pieces;
        thing->Paint(*cameras[0], pieces);
        for (const WorldPiece& piece : pieces) corners += piece.vertices.size();
        // Checked after each thing, so that a map that is far too large is given up early and not
        // painted to its end.
        if (corners > mostCorners) throw BytesError("a map can't show so much");
    }
}

// The roads on which the waves of a map's stages begin.
std::set<int32_t> WaysOn(const std::string& abName) {
    // Several stages may share a map; a road that many waves use is still checked once.
    std::set<int32_t> ways;
    for (int32_t stage : t_mapBean::GetKeys()) {
        const Ptr<const t_mapBean> row = t_mapBean::GetConfig(stage);
        if (MapBundle(row->t_abname) != abName) continue;
        for (std::string_view wave : Split(row->t_spaw_monster, '|')) ways.insert(SpawData::Parse(wave).m_PathId);
    }
    return ways;
}

// Adds up the steps between neighbouring points, except those that lead to the start of a curve.
// Points at 0 and 4, then a curve from 10 to 13, make 4 + 3 = 7, without the jump of 6.
float LengthOf(BezierDrawLine& road) {
    float length = 0;
    const std::vector<MoveNode>& points = road.GetPoints();
    for (size_t i = 1; i < points.size(); ++i)  // monsters jump to where a curve starts
        if (!points[i].m_Start) length += (points[i].m_Pos - points[i - 1].m_Pos).Length();
    return length;
}

// A map has looks of its own, not rules: its seats mustn't cost him towers, nor its road every battle. What is no
// number fails, too.
void CheckRules(const Node& map, const std::string& abName) {
    constexpr float seatsApart = 0.5f, shortestWay = 10;
    // CheckCosts must have passed before: it makes sure that the list is there.
    const RefList<PlacementArea>& seats = map.GetBelow<PlacementAreaList>(/*inactiveToo=*/true)->Collect();
    if (std::ranges::count(seats, PlacementType::BackArea, &PlacementArea::m_PlacementType) != 1)
        throw BytesError("a map has one seat on which towers are sold");
    for (size_t i = 0; i < seats.size(); ++i)
        for (size_t other = 0; other < i; ++other) {
            // Only x and z count, so two seats one above the other are too close, whatever their
            // height.
            const Vector3 between = seats[i]->Position() - seats[other]->Position();
            // Asks for "not at least" instead of "less than", since a comparison with NaN is false
            // and would let such a seat through.
            if (seats[i]->ID == seats[other]->ID || !(Vector2{between.x, between.z}.Length() >= seatsApart))
                throw BytesError("a map can't have a seat twice");
        }

    const RefList<BezierDrawLine> roads = map.GetAllBelow<BezierDrawLine>(/*inactiveToo=*/true);
    // Only roads that waves use are measured; further ones may be short.
    for (int32_t way : WaysOn(abName)) {
        const auto road = std::ranges::find(roads, way, &BezierDrawLine::m_ID);
        if (road == roads.end() || !(LengthOf(**road) >= shortestWay)) throw BytesError("a map needs a longer road");
    }
}

}  // namespace

void ABLoader::Initialize(Callback<> initOK) {
    Open(sharedLooks);
    initOK();
}

void ABLoader::Destroy() {
    UnloadLevel();
    // Has to run before the bundles are cleared, as it finds the marks to remove through them.
    if (!Engine::IsQuitting()) MarkDownloads(/*areOpen=*/false);  // else the pause before has decided
    loader->bundles.clear();
}

void ABLoader::MarkDownloads(bool areOpen) {
    for (const auto& [abName, bundle] : loader->bundles) {
        // Shipped bundles have no file that could be deleted, and so no mark.
        if (!bundle.downloaded) continue;
        const std::string mark = MarkOf(DownloadPath(abName));
        if (areOpen)
            Files::Write(mark, "");
        else
            Files::Remove(mark);
    }
}

template <class T>
Ref<T> ABLoader::LoadAsset(const std::string& abName, const std::string& assetName) {
    const OpenBundle* bundle = Open(abName);
    if (!bundle) return nullptr;
    // An empty asset name stands for the one derived from the bundle's name.
    const std::string name = assetName.empty() ? Tool::GetAssetName(abName) : assetName;
    return bundle->downloaded ? bundle->downloaded->Load<T>(name) : bundle->shipped.instance->LoadAsset<T>(name);
}

template <class T>
ABRequest ABLoader::LoadAssetAsync(const std::string& abName, const std::string& assetName, Callback<Ptr<T>> loaded) {
    // Even an open bundle answers a frame later, so the caller has its request before the asset
    // comes. If nothing can be loaded, `loaded` isn't called. The names are captured as copies,
    // because the arguments are gone by then.
    return Timer::NextFrame([=] {
        if (const Ref<T> asset = LoadAsset<T>(abName, assetName)) loaded(asset);
    });
}

// The templates are defined here, so other files can link only to the types listed below; a new
// type of asset needs a line there.
#define TD_LOADABLE(T)                                                           \
    template Ref<T> ABLoader::LoadAsset(const std::string&, const std::string&); \
    template ABRequest ABLoader::LoadAssetAsync(const std::string&, const std::string&, Callback<Ptr<T>>);
TD_LOADABLE(Template)
TD_LOADABLE(Sprite)
TD_LOADABLE(Texture)
TD_LOADABLE(AudioMixer)
#undef TD_LOADABLE

ABRequest ABLoader::LoadLevel(const std::string& abName, Callback<> loaded) {
    HasUsableMap(abName);  // deletes a downloaded one that isn't: then the client's own is shown
    return LoadTemplateAsync(abName, [loaded](Ptr<Template> level) {
        // The old level stays until the new one has arrived, so a failed load doesn't leave an
        // empty scene.
        UnloadLevel();
        loader->level = level->Clone(Main::GameMainObject(), &level->Name());
        loaded();
    });
}

Ptr<Node> ABLoader::Level() { return loader->level; }
// The slot is emptied before the node is destroyed, so Level() doesn't return a node that is going
// away.
void ABLoader::UnloadLevel() { ::Destroy(std::exchange(loader->level, nullptr)); }

std::string ABLoader::DownloadPath(const std::string& abName) {
    return MonoTool::GetPersistentPath() + "codeconfig/" + abName;
}

bool ABLoader::HasMap(const std::string& abName) {
    // Part of the name is enough for a shipped map, and it isn't opened. A downloaded one must
    // open, which includes the check of its classes.
    return std::ranges::any_of(shippedMaps, [&](const char* map) { return abName.find(map) != abName.npos; }) ||
           (Files::Exists(DownloadPath(abName)) && Open(abName));
}

bool ABLoader::HasUsableMap(const std::string& abName) {
    if (!HasMap(abName)) return false;
    if (!Files::Exists(DownloadPath(abName))) return true;  // the client's own needn't be loaded for that
    const Ref<Template> map = LoadTemplate(abName);
    const auto check = [&] {
        // Costs come before rules, which need the list of seats that is asked for here.
        CheckCosts(*map->Tree());
        CheckRules(*map->Tree(), abName);
    };
    // DropMap returns true if it had a file to delete, so a bad download makes this false. If
    // opening has already deleted the file, nothing is left to drop and the answer is true: the
    // client's own map serves.
    return (map && Guard(abName, check)) || !DropMap(abName);
}

bool ABLoader::HasEndedTheGame(const std::string& abName) {
    // A bundle open in this run has a mark as well, which tells nothing about an earlier end, so
    // those are left out.
    return !loader->bundles.contains(abName) && Files::Exists(MarkOf(DownloadPath(abName)));
}

bool ABLoader::DropMap(const std::string& abName) {
    if (!Files::Exists(DownloadPath(abName))) return false;
    // Forgotten as well as deleted, so that the next Open reads a new download or falls back to
    // the shipped map.
    loader->bundles.erase(abName);
    DeleteDownloaded(DownloadPath(abName));
    return true;
}

// ---- objects ----

void SceneObject::Load(const std::string& abName, Callback<> arrived) {
    // Ends an earlier load too, so that the last one asked for is the one that arrives.
    Release();
    mRequest = ABLoader::LoadTemplateAsync(abName, [this, arrived](Ptr<Template> from) {
        mNode = from->Clone(Main::GameMainObject());
        arrived();
    });
}

// Takes over a node made elsewhere, and from then on Release destroys it.
void SceneObject::Adopt(Ref<Node> made) {
    Release();
    mNode = std::move(made);
}

void SceneObject::Release() {
    // The request goes first, or a load under way could still bring a node after the release.
    mRequest.Dispose();
    if (mNode) Destroy(mNode);
    mNode = nullptr;
}

}  // namespace TD
