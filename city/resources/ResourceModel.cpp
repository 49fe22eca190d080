/*
 * Holds the player's stock as observable amounts and takes in what the server says about it. Parse
 * reads a whole stock and SyncResourceFromSfsObject a partial one; both walk the same key table
 * and pass its totals through TakeTotal, which corrects them during a battle, to
 * SetResPropertyByType, which stores them and reports spending. Scrolls, the loose coins and hero
 * materials are read directly, without these two steps. A material must have been asked for by
 * name before data for it can arrive.
 */
#include "city/resources/ResourceModel.h"

#include "app/KelSystemManager.h"
#include "city/resources/ResourceSystem.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "net/data/SFSObject.h"
#include "player/models/PlayerModel.h"
#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/core/SaveManager.h"

namespace {

using Kind = EnumWorldResourceType;

// Links a key in the server's data to the kind of resource that it fills. Gold and SandCoin have
// no row, so Parse leaves both as they are.
struct ResourceKey {
    const char* key;
    Kind kind;
    // False: only the full stock, rewards and replies about these points set it. In the partial updates of live
    // servers, the key may have another value.
    bool isSynced = true;
};
// The first four are in the order of their enum values.
constexpr ResourceKey resourceKeys[] = {
    {"wood", Kind::Wood},
    {"stone", Kind::Stone},
    {"iron", Kind::Iron},
    {"food", Kind::Food},
    {"silver", Kind::Silver},
    {"army_crystal", Kind::ArmyCrystal},
    {"air_force_tactics", Kind::SkyPoint},
    {"hero_point", Kind::BigBook_Hero},
    {"robot_point", Kind::BigBook_Robot},
    {"plane_point", Kind::BigBook_Air},
    {"skin_point", Kind::BigBook_Skin},
    {"science_point1", Kind::SciencePoint1, false},
    {"science_point2", Kind::SciencePoint2, false},
    {"lord_talent_build_point", Kind::LordTalentBuildPoint, false},
    {"lord_talent_crusade_point", Kind::LordTalentCrusadePoint, false},
    {"chip", Kind::Chip},
};

// Known from the start. A new material needs no line here: the heroes ask for all of MaterialConfig before the login's
// stock is read.
constexpr const char* heroMaterialNames[] = {"erudite_talisman",
                                             "erudite_medal",
                                             "erudite_pendant",
                                             "rare_erudite_pendant",
                                             "rare_erudite_talisman",
                                             "rare_erudite_medal",
                                             "wisdom_pendant",
                                             "wisdom_medal",
                                             "wisdom_talisman",
                                             "rare_wisdom_medal",
                                             "rare_wisdom_talisman",
                                             "rare_wisdom_pendant",
                                             "charmed_pendant",
                                             "charmed_medal",
                                             "charmed_talisman",
                                             "rare_charmed_pendant",
                                             "rare_charmed_talisman",
                                             "rare_charmed_medal",
                                             "courage_pendant",
                                             "courage_medal",
                                             "courage_talisman",
                                             "rare_courage_talisman",
                                             "rare_courage_pendant",
                                             "rare_courage_medal",
                                             "soul_stone",
                                             "rare_soul_stone",
                                             "tough_pendant",
                                             "tough_talisman",
                                             "tough_medal",
                                             "rare_tough_talisman",
                                             "rare_tough_medal",
                                             "rare_tough_pendant"};

}  // namespace

// Asking for a name creates its entry. This has to happen before the first stock is read, because
// UpdateMaterialsCount fills only entries that exist.
ResourceInfoModel::ResourceInfoModel() {
    for (const char* name : heroMaterialNames) EnsureGetMaterial(name);
}

// Gold and scrolls live outside mAmounts. Sending them to their own objects here keeps one amount
// per kind, whichever way a caller reaches it. Other kinds get their entry when they are first
// asked for.
ReactiveProperty<int64_t>& ResourceInfoModel::GetResPropertyByType(Kind type) {
    if (type == Kind::Gold) return Me().Gold;
    return type == Kind::PromotionReel ? Scroll : mAmounts[type];
}

// The one place where amounts from the key table and the client's own changes are stored, so a
// drop counts as spent whether the client or a server total caused it.
void ResourceInfoModel::SetResPropertyByType(Kind type, int64_t value) {
    ReactiveProperty<int64_t>& stock = GetResPropertyByType(type);
    // Must be computed before SetValue: `stock` is a reference, and afterwards the difference
    // would be 0. Going from 1000 to 800 gives 200, while a gain gives a negative number and isn't
    // reported.
    const int64_t spent = stock.Value() - value;
    stock.SetValue(value);
    // The enum value serves as the index into resourceKeys, which works only while the table's
    // first four rows keep the enum's order. Stocks have 64 bits but the event takes 32, so larger
    // amounts are cut to INT32_MAX.
    if (spent > 0 && type >= Kind::Wood && type <= Kind::Food)
        AnalyticsHelper::Instance().TriggerEventSpentCredit(static_cast<int32_t>(std::min<int64_t>(spent, INT32_MAX)),
                                                            resourceKeys[static_cast<int32_t>(type)].key);
}

// `total` is the server's figure, not a gain. During a battle the unbooked sum is added to wood,
// stone, iron and food, or a message in the middle of a stage would undo what was spent on towers.
// With a total of 500 and -120 unbooked, 380 is stored; with -700 it is 0.
void ResourceInfoModel::TakeTotal(Kind type, int64_t total) {
    // The server books only at a stage's end what towers have cost and earned.
    if (type <= Kind::Food && TD::BattleManager::GetBattle())
        total = std::max<int64_t>(total + TD::SaveManager::GetSaveData().Unbooked(type), 0);
    SetResPropertyByType(type, total);
}

// For data that may leave out a kind: without the key the amount stays as it was.
void ResourceInfoModel::TakeKind(const SFSObject& data, const char* key, Kind type) {
    if (const SFSValue amount = data.GetData(key)) TakeTotal(type, amount.ToLong());
}

// Without an object nothing changes. With one, a key of the table that is absent sets its kind to
// 0, so never pass a partial update here.
void ResourceInfoModel::Parse(const SFSObject& resources) {
    if (!resources) return;
    for (const ResourceKey& row : resourceKeys) TakeTotal(row.kind, resources.EnsureGetLong(row.key));
    resources.Read("scroll", Scroll).Read("cocoin", Cocoin).Read("glory", Glory).Read("lucky_coin", LuckyCoin);
    // Unlike the kinds above, materials that are absent keep their count, even in a whole stock.
    UpdateMaterialsCount(resources);
}

void ResourceInfoModel::SyncResourceFromSfsObject(const SFSObject& resources) {
    if (!resources) return;
    // Rows that aren't synced are skipped even if their key is present, as its value may mean
    // something else here.
    for (const ResourceKey& row : resourceKeys)
        if (row.isSynced) TakeKind(resources, row.key, row.kind);
    resources.Take("scroll", Scroll).Take("cocoin", Cocoin).Take("glory", Glory).Take("lucky_coin", LuckyCoin);
    // The arena's coins come in an object of their own, so they can't be a row of the table.
    if (const SFSObject arena = resources.GetSFSObject("sand_arena")) TakeKind(arena, "sa_coin", Kind::SandCoin);
    UpdateMaterialsCount(resources);
}

// These short keys are used only in this message; in the whole stock the same points have long
// names.
void ResourceInfoModel::UpdateLordPoint(const SFSObject& points) {
    TakeKind(points, "cp", Kind::LordTalentCrusadePoint);
    TakeKind(points, "bp", Kind::LordTalentBuildPoint);
}

void ResourceInfoModel::UpdateMaterialsCount(const SFSObject& resources) {
    // Goes through the known names, not through the data, so a material that nobody has asked for
    // is ignored.
    for (auto& [name, count] : mHeroMaterials) resources.Take(name, count);
}

void ResourceInfoModel::UpdateMaterialCount(const std::string& name, int64_t count) {
    // Find doesn't create an entry, so an unknown name has no effect.
    if (auto* material = mHeroMaterials.Find(name)) material->SetValue(count);
}

void ResourceInfoModel::AddMaterialCount(const std::string& name, int64_t count) {
    // A count of 3 with -5 added becomes 0, not -2.
    if (auto* material = mHeroMaterials.Find(name)) material->SetValue(std::max<int64_t>(material->Value() + count, 0));
}

ResourceInfoModel& Resources() { return Systems().Resource()->Model; }
