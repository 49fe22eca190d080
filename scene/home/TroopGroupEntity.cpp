/*
 * Draws the player's troops at home as groups of models on a fixed set of places. Each update
 * first makes sure that the models are downloaded, then clears all places, turns the troops into a
 * number of groups for each kind and fills the places from the first one on. A group's index in
 * shown is its place, so everything here depends on the order in which groups are added. Full
 * groups are parked and used again, while the others are built anew.
 */
#include "scene/home/TroopGroupEntity.h"

#include <numeric>

#include "app/KelSystemManager.h"
#include "assets/bundles/AssetPathUtils.h"
#include "city/troops/TroopClass.h"
#include "city/troops/TroopsSystem.h"
#include "engine/anim/Animator.h"
#include "engine/math/Round.h"
#include "net/NetworkHelper.h"
#include "scene/core/SceneContext.h"

namespace {

constexpr const char* troopBundles = "HomeMatrixTroop";  // of downloads
const Vector3 corner{-77, 0, -56};                       // of the parade ground in the template "hometd"
const Vector3 outOfSight{0, -1000, 0};
// The number of places must match firstRows: four columns of 5, two of 3 and one of 2 make 28.
// LocalPlace would read past the end of firstRows for place 28, so its callers compare with this
// number first.
constexpr int32_t places = 28, troopsPerGroup = 360;

constexpr float columnWidth = 8, rowDepth = 7;
// The first row of each column of places. All columns end with the same row.
constexpr int32_t firstRows[] = {0, 0, 0, 0, 2, 2, 3}, rowsEnd = 5;

// Column by column.
Vector2 LocalPlace(int32_t place) {
    // Goes on to the next column while the row lies beyond the last one. Place 21 leaves four
    // columns of 5 behind, 21, 16, 11, 6, and enters column 4 with 6 + 2 - 5 = 3, which gives (32,
    // 21).
    size_t column = 0;
    int32_t row = firstRows[column] + place;
    while (row >= rowsEnd) {
        ++column;
        row += firstRows[column] - rowsEnd;
    }
    return {columnWidth * static_cast<float>(column), rowDepth * static_cast<float>(row)};
}

// The y of the result is the world's z. Place 0 gives (-74, -53).
Vector2 WorldPlace(int32_t place) {
    constexpr float insideGroup = 3;  // not at its corner
    return LocalPlace(place) + Vector2(corner.x + insideGroup, corner.z + insideGroup);
}

int32_t CountTroops(const RefList<ArmyModel>& models) {
    return std::accumulate(models.begin(), models.end(), 0,
                           [](int32_t sum, const Ref<ArmyModel>& model) { return sum + model->Free.Value(); });
}

}  // namespace

// For each kind, rows * columns * troopsPerModel must be troopsPerGroup, as in 4 * 3 * 30 = 360.
// AddGroup tells a full group by this.
struct TroopGroupEntity::Kind {
    ArmyType armyType;
    const char* name;  // of a group's node
    int32_t troopsPerModel;
    int32_t rows, columns;                        // of a full group; a column is filled first
    float columnStep, rowStep, offsetX, offsetZ;  // between two models, and of the first one in the group
    bool moves;                                   // its model's animation plays
};

// They take their places in this order. The types have older names: archers are helicopters, the cavalry goes on foot,
// the infantry drives tanks.
const TroopGroupEntity::Kind TroopGroupEntity::kinds[] = {
    {ArmyType::ARM_ARCHER, "直升机", troopsPerGroup, 1, 1, 1, 2, 4, 2, false},  // helicopters
    {ArmyType::ARM_CAVALRY, "步兵", 30, 4, 3, 2, 1.2f, 3, 0.5f, true},          // infantry
    {ArmyType::ARM_INFANTRY, "坦克", 180, 2, 1, 1, 3.5f, 3, 0, false},          // tanks
    {ArmyType::ARM_BATTERING, "大炮", 120, 3, 1, 1, 3.5f, 3, 0, false},         // guns
};

void TroopGroupEntity::CreateRender(Ptr<Node> entityParent) {
    Clear();
    HomeDecoration::CreateRender(entityParent);
    Render()->SetPosition(corner);
    UpdateShowTroopRender();
}

// The flag goes down together with the download. If it stayed up, EnsureDownloaded would answer
// false from then on without asking for the models again.
void TroopGroupEntity::Clear() {
    HomeDecoration::Clear();
    shown.clear();  // they went with the root
    parked.clear();
    assets.Clear();
    download = {};
    isDownloading = false;
}

void TroopGroupEntity::UpdateShowTroopRender() {
    Ptr<TroopsSystem> troops = Systems().Troops();
    if (!Render()->Target() || SceneContext().CurrentSceneType() != SceneType::Home || troops == nullptr) return;
    if (!EnsureDownloaded()) return;
    // Comes after the check of the download, so that the groups already standing stay in place
    // while the models are awaited.
    ParkGroups();

    const std::array<int32_t, 4> counts = TroopsToShow(troops->Army().GetArmyDataClassified());
    for (size_t kind = 0; kind < counts.size(); ++kind) AddGroups(kinds[kind], counts[kind]);
}

// By kind. If one of them alone could take all places, they share these.
std::array<int32_t, 4> TroopGroupEntity::TroopsToShow(const ClassifiedArmyDatas& army) {
    std::array<int32_t, 4> counts;
    for (size_t kind = 0; kind < counts.size(); ++kind)
        counts[kind] = CountTroops(army[TroopClass::Of(kinds[kind].armyType)->Index()]);
    // The limit is 28 * 360 = 10080 for a single kind. With 20000 helicopters and 5000 tanks, the
    // helicopters keep 20000 / 25000 of it, 8064 troops or 23 groups, and the tanks get the 5
    // places left. Below the limit the counts stay as they are, even if their sum is too large:
    // AddGroups then stops at the last place, and the later kinds go short.
    if (*std::max_element(counts.begin(), counts.end()) < places * troopsPerGroup) return counts;
    const auto total = static_cast<float>(std::accumulate(counts.begin(), counts.end(), int64_t{0}));
    for (int32_t& count : counts) count = Truncate32(static_cast<float>(count) / total * places * troopsPerGroup);
    return counts;
}

// 400 troops become a group of 360 and one of 40.
void TroopGroupEntity::AddGroups(const Kind& kind, int32_t troops) {
    for (int32_t remaining = troops; remaining > 0 && shown.size() < places; remaining -= troopsPerGroup)
        AddGroup(kind, std::min(remaining, troopsPerGroup));
}

bool TroopGroupEntity::EnsureDownloaded() {
    if (!AssetDownloader::NeedDownloadGroup(EnumLoaderType::Scene, troopBundles)) return true;
    // Only the first call starts the download. Further updates find the flag up and leave, as
    // OnDownloaded will draw the troops of that moment. The last callback only lowers the flag, so
    // that a later update can try again.
    if (std::exchange(isDownloading, true)) return false;
    download =
        AssetDownloader::DownloadGroup(EnumLoaderType::Scene, troopBundles, {this, &TroopGroupEntity::OnDownloaded}, {},
                                       {this, [this] { isDownloading = false; }});
    return false;
}

void TroopGroupEntity::OnDownloaded() {
    // Must come before the update, which asks EnsureDownloaded again and could not start another
    // download with the flag up.
    isDownloading = false;
    UpdateShowTroopRender();
}

void TroopGroupEntity::ParkGroups() {
    // Empties shown before the places are given out again from 0. Only full groups are kept, since
    // any two of a kind look the same, while the others may need another number of models next
    // time.
    for (const Group& each : std::exchange(shown, {})) {
        if (each.isFull) {
            each.object->SetLocalPosition(outOfSight);
            parked.push_back(each);
        } else {
            Destroy(each.object);
        }
    }
}

void TroopGroupEntity::AddGroup(const Kind& kind, int32_t troops) {
    // Rounds up, so that even one soldier is seen: 40 on foot make (40 + 29) / 30 = 2 models. A
    // group is full by its models, not its troops, so 331 on foot already fill all 12.
    const int32_t count = (troops + kind.troopsPerModel - 1) / kind.troopsPerModel;
    const bool isFull = count == kind.rows * kind.columns;
    Ref<Node> object = isFull ? TakeParkedGroup(kind.armyType) : Ref<Node>();
    if (!object) {
        object = Node::Create(kind.name, Render()->Target());
        AddSoldiers(kind, count, object);
    }
    // The size before push_back is the index that the group is about to get.
    const Vector2 place = LocalPlace(static_cast<int32_t>(shown.size()));
    object->SetLocalPosition({place.x, 1, place.y});
    shown.push_back({kind.armyType, object, isFull});
}

Ref<Node> TroopGroupEntity::TakeParkedGroup(ArmyType armyType) {
    const auto found =
        std::find_if(parked.begin(), parked.end(), [&](const Group& each) { return each.armyType == armyType; });
    if (found == parked.end()) return nullptr;
    Ref<Node> object = found->object;
    parked.erase(found);
    return object;
}

// Fills one column after the other. With 4 rows, model 5 of the infantry stands in column 1, row
// 1, at x = 3 + 2 and z = 0.5 + 1.2. Without a model the group stays empty but still takes its
// place.
void TroopGroupEntity::AddSoldiers(const Kind& kind, int32_t count, Ptr<Node> group) {
    Ptr<Template> model = GetAsset(kind.armyType);
    if (model == nullptr) return;
    for (int32_t i = 0; i < count; ++i) {
        Ref<Node> soldier = model->Clone(group);
        // A little higher than the one before, so that what overlaps doesn't flicker.
        soldier->SetLocalPosition({kind.offsetX + kind.columnStep * static_cast<float>(i / kind.rows),
                                   0.001f * static_cast<float>(i),
                                   kind.offsetZ + kind.rowStep * static_cast<float>(i % kind.rows)});
        soldier->SetLocalRotation({});
        soldier->SetLocalScale(Vector3::One);
        Ptr<Animator> animator = soldier->GetBelow<Animator>();
        if (animator == nullptr) continue;
        animator->Play("stand");
        if (!kind.moves) animator->Speed = 0;
    }
}

// A model is loaded once for each type and kept until Clear. A failed load isn't remembered, so
// the next group of that type tries and reports it again.
Ptr<Template> TroopGroupEntity::GetAsset(ArmyType armyType) {
    if (const DisposableAsset<Template>* loaded = assets.Find(armyType)) return loaded->LoomEngineAsset();
    const AssetPathUtils::AssetName info = AssetPathUtils::GetHomeMatrixResInfo(armyType);
    auto loaded = AssetBundleLoader::LoadPrefabAsDisposable(EnumLoaderType::Scene, info.Bundle, info.Name);
    if (loaded.LoomEngineAsset()) {
        assets.Set(armyType, loaded);
        return loaded.LoomEngineAsset();
    }
    Log::Error("There is no model of {0}", EnumText(armyType));
    NetworkHelper::HTTP_SendSimpleLog("TroopGoNull",
                                      Format("armyType={0}, assetName={1}", EnumText(armyType), info.Name));
    return nullptr;
}

// Follows the order of AddGroups. A group of this type with room left is the goal itself.
// Otherwise it is the first place after the type's own groups, even if another kind stands there
// now, because that kind moves on when all are arranged anew. With two groups of helicopters
// before one of tanks, new helicopters go to place 2, where the tanks are.
Vector2 TroopGroupEntity::GetArmyTypeNextGroupWorldPosi(ArmyType armyType) const {
    if (shown.size() >= places) return {};
    bool hasPassedGroup = false;
    for (size_t place = 0; place < shown.size(); ++place) {
        const bool isOfType = shown[place].armyType == armyType;
        if ((hasPassedGroup && !isOfType) || (isOfType && !shown[place].isFull))
            return WorldPlace(static_cast<int32_t>(place));
        hasPassedGroup = hasPassedGroup || isOfType;
    }
    return WorldPlace(static_cast<int32_t>(shown.size()));
}
