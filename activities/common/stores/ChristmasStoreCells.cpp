/*
 * Reads the goods of a festival's store and works out what to say and do while he can't buy them.
 * The reply's short keys fill each model, and entries without a reward are left out of the list.
 * For locked goods UnlockType picks an entry in a table of functions: one names a needed thing,
 * the other leads to where he gets it. A press on locked goods joins the two, asking with the
 * names and leading there once he agrees.
 */
#include "activities/common/stores/ChristmasStoreCells.h"

#include "activities/common/Collectibles.h"
#include "airforce/equipviews/centre/ReEquipCenterView.h"
#include "app/KelSystemManager.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/combat/MonsterTables.h"
#include "config/combat/PlaneTables.h"
#include "config/general/PlayerTables.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/decorations/views/IndividuationView.h"
#include "ui/ViewParts.h"

namespace {

template <class TABLE>
std::string NameInTable(int32_t id) {
    const auto row = TABLE::GetDataById(id);
    // An id without a row gives an empty name.
    return row ? Lang::GetString(row->Name) : "";
}

std::string NameOfHero(int32_t id) { return Lang::GetString(Format("HeroName_{0}", id)); }

// Goods may be locked until the player has a certain thing, such as a hero: its name, and where the button "Go" leads.
struct UnlockKind {
    std::string_view Type;
    std::string (*NameOf)(int32_t id);
    // This takes the whole goods and not one id, because some kinds must first find out which of
    // the things he lacks.
    void (*Go)(const ActivityChristmasStoreCellModel& goods);
};
using Goods = ActivityChristmasStoreCellModel;

// The type is a template argument because UnlockKind holds plain function pointers, which can't
// carry a captured value.
template <EnumActivityLinkCollectionType TYPE>
void GoToLacking(const Goods& goods) {
    GoToSourceOf(TYPE, goods.GetLockSpecId());
}

// Types "1" to "3" lead to the source of the very thing that he lacks, "4" to "6" to a fixed page
// whatever the goods are. A new type needs an entry here; without one it has neither names nor a
// place to go.
constexpr UnlockKind unlockKinds[] = {
    {"1", &NameOfHero, &GoToLacking<EnumActivityLinkCollectionType::Hero>},
    {"2", &NameInTable<Air_Force_PlaneConfig>, &GoToLacking<EnumActivityLinkCollectionType::AirPlane>},
    {"3", &NameInTable<Crazy_RobotConfig>, &GoToLacking<EnumActivityLinkCollectionType::Robot>},
    {"4", &NameInTable<IndividuationConfig>,
     [](const Goods&) { IndividuationView::Open(EnumPersonalCategory::HQSkin); }},
    {"5", &NameInTable<IndividuationConfig>,
     [](const Goods&) { IndividuationView::Open(EnumPersonalCategory::HQBadge); }},
    {"6", &NameInTable<Air_Force_Equip_2Config>,
     [](const Goods&) { AirforceHandBookView::Open(EnumAirforceHandBookTab::enSuit); }},
};

const UnlockKind* KindOf(std::string_view type) {
    const auto found = std::ranges::find(unlockKinds, type, &UnlockKind::Type);
    return found == std::end(unlockKinds) ? nullptr : found;
}

}  // namespace

void LockData::ParseFrom(const SFSObject& data) { data.Read("i", SpecId).Read("n", NeedCount).Read("u_n", HasCount); }

ActivityChristmasStoreCellModel::ActivityChristmasStoreCellModel(int32_t storeType, int32_t coinId,
                                                                 const SFSObject& data)
    : StoreType(storeType), CoinId(coinId) {
    // The goods hold this callback themselves, so it keeps a plain pointer: a counted one would
    // form a cycle, and they would never be freed.
    OnPressSoldOut = [this] { UIManager::CreateToast(LimitText()); };
    ParseFrom(data);
}

void ActivityChristmasStoreCellModel::ParseFrom(const SFSObject& data) {
    data.Read("id", ConfigId);
    // Without "r" the presenter stays unset, by which AddStoreCell knows that it must leave the
    // goods out.
    if (const SFSObject reward = data.GetSFSObject("r"))
        ItemPresenterInfo = RewardItemFactory::CreateRewardItem(reward);
    DailyLimit = data.EnsureGetInt("d_c") == 1;
    const int32_t limit = data.EnsureGetInt("l_c");
    // Every limit below 1 becomes the same value: 0 and -7 both give -1, while 5 stays 5.
    MaxBuyCount = limit < 1 ? -1 : limit;
    data.Read("b_c", HasBuyCount).Read("n_c", CurrentPrice).Read("o_c", OriginalPrice);
    IsUnlock = data.EnsureGetInt("is_lock") == 0;
    data.Read("t", UnlockType).Read("c_u", LockDatas);
}

void ActivityChristmasStoreCellModel::AddStoreCell(const SFSObject& data, std::string_view key, int32_t storeType,
                                                   int32_t coinId, RefList<ActivityChristmasStoreCellModel>& cells) {
    cells.clear();
    // The constructor has already parsed the entry, so its presenter can be tested at once. The
    // goods that remain keep the reply's order.
    for (const SFSObject& each : data.GetSFSArray(key).Objects())
        if (const auto cell = Make<ActivityChristmasStoreCellModel>(storeType, coinId, each); cell->ItemPresenterInfo)
            cells.push_back(cell);
}

std::string ActivityChristmasStoreCellModel::GetLockSpecId() const {
    // If he has 2 of 2 of the first thing and 3 of 5 of the second, this gives the second's id. It
    // is empty when he lacks nothing.
    const auto lacking = std::ranges::find_if_not(LockDatas, &LockData::IsMet);
    return lacking == LockDatas.end() ? "" : (*lacking)->SpecId;
}

std::string ActivityChristmasStoreCellModel::GetUnlockStr() const {
    const UnlockKind* kind = KindOf(UnlockType);
    std::string names;
    for (const Ref<LockData>& lock : LockDatas) {
        const std::optional<int32_t> id = ParseNumber<int32_t>(lock->SpecId);
        // The things that he already has are named too. An id that isn't a number is passed over,
        // and an unknown type leaves the whole text empty.
        if (kind && id) names += (names.empty() ? "" : ",") + kind->NameOf(*id);
    }
    return names;
}

void ActivityChristmasStoreCellModel::OnJumpUnlock() const {
    UIManager::BackToUIMain();
    // For an unknown type the way ends at the main view.
    if (const UnlockKind* kind = KindOf(UnlockType)) kind->Go(*this);
}

std::string ActivityChristmasStoreCellModel::InfoKey() const {
    // The lock goes first: goods that are both locked and sold out say that they are locked.
    if (!IsUnlock) return "shengdanshangdian_15";  // "Locked"
    // "Limit reached", "Sold out"
    if (IsSoldOut()) return DailyLimit ? "shengdanshangdian_18" : "shengdanshangdian_19";
    return DailyLimit ? "shengdanshangdian_14" : "shengdanshangdian_16";  // "{0} left today", "Available: {0}"
}

// The count is handed to every text, though only those for goods on sale have a place for it.
std::string ActivityChristmasStoreCellModel::LimitText() const { return Lang::GetString(InfoKey(), LeftToBuy()); }

// The answer may come after a new reply has replaced the list, so the alert's callback holds a
// counted reference to the goods.
void ActivityChristmasStoreCellModel::OnPressLocked() const {
    // "You get this once you have {0}. Have a look?"
    UIManager::CreateConfirmAlert(Lang::GetString("shengdanshangdian_17", GetUnlockStr()),
                                  [held = Ref(this)] { held->OnJumpUnlock(); });
}
