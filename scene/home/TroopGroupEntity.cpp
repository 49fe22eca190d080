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
constexpr int32_t places = 28, troopsPerGroup = 360;

// Columns of five, then shorter ones beside their last rows.
Vector2 LocalPlace(int32_t place) {
    const auto cell = [](int32_t column, int32_t row) {
        return Vector2(8 * static_cast<float>(column), 7 * static_cast<float>(row));
    };
    if (place < 20) return cell(place / 5, place % 5);
    if (place < 26) return cell(4 + (place - 20) / 3, 2 + (place - 20) % 3);
    return cell(6 + (place - 26) / 2, 3 + (place - 26) % 2);
}

// Inside the group, not at its corner.
Vector2 WorldPlace(int32_t place) { return LocalPlace(place) + Vector2(corner.x + 3, corner.z + 3); }

int32_t CountTroops(const RefList<ArmyModel>& models) {
    return std::accumulate(models.begin(), models.end(), 0,
                           [](int32_t sum, const Ref<ArmyModel>& model) { return sum + model->Free.Value(); });
}

}  // namespace

struct TroopGroupEntity::Kind {
    ArmyType armyType;
    const char* name;  // of a group's node
    int32_t troopsPerModel;
    int32_t rows, columns;  // of a full group; a column is filled first
    float perX, perZ, offsetX, offsetZ;
    bool moves;
};

// They take their places in this order. The types have older names: archers are helicopters, the cavalry goes on foot,
// the infantry drives tanks.
const TroopGroupEntity::Kind TroopGroupEntity::kinds[] = {
    {ArmyType::ARM_ARCHER, "直升机", troopsPerGroup, 1, 1, 1, 2, 4, 2, false},
    {ArmyType::ARM_CAVALRY, "步兵", 30, 4, 3, 2, 1.2f, 3, 0.5f, true},
    {ArmyType::ARM_INFANTRY, "坦克", 180, 2, 1, 1, 3.5f, 3, 0, false},
    {ArmyType::ARM_BATTERING, "大炮", 120, 3, 1, 1, 3.5f, 3, 0, false},
};

void TroopGroupEntity::CreateRender(Ptr<Node> entityParent) {
    Clear();
    HomeDecoration::CreateRender(entityParent);
    Render()->SetPosition(corner);
    UpdateShowTroopRender();
}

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
    ParkGroups();

    const ClassifiedArmyDatas army = troops->Army().GetArmyDataClassified();
    int32_t sums[std::size(kinds)];
    for (size_t kind = 0; kind < std::size(kinds); ++kind)
        sums[kind] = CountTroops(army[TroopClass::Of(kinds[kind].armyType)->Index()]);
    // If one kind alone could take all places, the kinds share them.
    if (*std::max_element(std::begin(sums), std::end(sums)) >= places * troopsPerGroup) {
        const auto total = static_cast<float>(std::accumulate(std::begin(sums), std::end(sums), int64_t{0}));
        for (int32_t& sum : sums) sum = Truncate32(static_cast<float>(sum) / total * places * troopsPerGroup);
    }
    for (size_t kind = 0; kind < std::size(kinds); ++kind)
        for (int32_t remaining = sums[kind]; remaining > 0 && shown.size() < places; remaining -= troopsPerGroup)
            AddGroup(kinds[kind], std::min(remaining, troopsPerGroup));
}

bool TroopGroupEntity::EnsureDownloaded() {
    if (!AssetDownloader::NeedDownloadGroup(EnumLoaderType::Scene, troopBundles)) return true;
    if (std::exchange(isDownloading, true)) return false;
    download =
        AssetDownloader::DownloadGroup(EnumLoaderType::Scene, troopBundles, {this, &TroopGroupEntity::OnDownloaded}, {},
                                       {this, [this] { isDownloading = false; }});
    return false;
}

void TroopGroupEntity::OnDownloaded() {
    isDownloading = false;
    UpdateShowTroopRender();
}

void TroopGroupEntity::ParkGroups() {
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
    const int32_t count = (troops + kind.troopsPerModel - 1) / kind.troopsPerModel;
    const bool isFull = count == kind.rows * kind.columns;
    Ref<Node> object = isFull ? TakeParkedGroup(kind.armyType) : Ref<Node>();
    if (!object) {
        object = Node::Create(kind.name, Render()->Target());
        AddSoldiers(kind, count, object);
    }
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

void TroopGroupEntity::AddSoldiers(const Kind& kind, int32_t count, Ptr<Node> group) {
    Ptr<Template> model = GetAsset(kind.armyType);
    if (model == nullptr) return;
    for (int32_t i = 0; i < count; ++i) {
        Ref<Node> soldier = model->Clone(group);
        // A little higher than the one before, so that what overlaps doesn't flicker.
        soldier->SetLocalPosition({kind.offsetX + kind.perX * static_cast<float>(i / kind.rows),
                                   0.001f * static_cast<float>(i),
                                   kind.offsetZ + kind.perZ * static_cast<float>(i % kind.rows)});
        soldier->SetLocalRotation({});
        soldier->SetLocalScale(Vector3::One);
        Ptr<Animator> animator = soldier->GetBelow<Animator>();
        if (animator == nullptr) continue;
        animator->Play("stand");
        if (!kind.moves) animator->Speed = 0;
    }
}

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
