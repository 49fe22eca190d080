/*
 * Runs the blueprint workshop: whether it is open, what materials the player holds, drawing new
 * ones and making boxes from them. Most methods send a command and do their work in its reply,
 * which updates the material bag and the points before a view or callback continues. The counts
 * live in shared material objects, so a reply that changes one changes it for whoever holds that
 * object. Gains are found by comparing a reply with the stored counts, so they must be worked out
 * before the reply is applied.
 */
#include "city/operations/workshop/ProduceBluePrintCtrl.h"

#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BaseLevelReactiveCtrl.h"
#include "city/buildings/control/BuildingCommands.h"
#include "city/items/ItemSystem.h"
#include "city/operations/PanelSources.h"
#include "city/operations/workshop/WorkshopViews.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/GoodsTables.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"

namespace {

// The building on the map that leads to this feature; its lock level, HUD and render follow the
// state below.
constexpr EnumBuildingType entryBuilding = EnumBuildingType::FlyFish;

// The type is an index from 0 to 3, so 2 gives "arms_special_forces". Other numbers give an empty
// text, which leaves the placeholder in the box name blank.
std::string TroopsOfBox(int32_t type) {
    // "Vehicles", "Commandos"
    constexpr const char* keys[] = {"103660", "unit_name_117100", "arms_special_forces", "arms_artillery"};
    return type >= 0 && type < std::ssize(keys) ? Lang::GetString(keys[type]) : "";
}

// The pairs in an array of texts "id;number".
std::vector<std::pair<int32_t, int32_t>> PairsOf(const SFSArray& texts) {
    // Keeps the order of the array: "12;3" followed by "15;1" gives (12, 3) and (15, 1).
    std::vector<std::pair<int32_t, int32_t>> pairs;
    for (const SFSValue& text : texts) std::ranges::copy(ParsePairs(text.As<std::string>()), std::back_inserter(pairs));
    return pairs;
}

// May be null, so both callers check it before they use it.
Ptr<BuildingLogic> EntryLogic() {
    return Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(entryBuilding);
}

}  // namespace

// ---- models ----

BluePrintMaterialDisplayInfo::BluePrintMaterialDisplayInfo(const Virtual_Blueprint_MaterialConfigLine& material) {
    // Id comes from the material table here and from the box table in the next constructor, though
    // both share one category. Don't look up a box id among the materials.
    Category = EnumItemPresenterCategory::BluePrintMaterial;
    Id = material.Id;
    mColor = material.Color;
    SetName(Lang::GetString(material.Name));
    SetDesc(Lang::GetString(material.Desc));
    SetIcon(std::string(material.Icon));
}

BluePrintMaterialDisplayInfo::BluePrintMaterialDisplayInfo(const Virtual_Blueprint_BoxConfigLine& box) {
    Category = EnumItemPresenterCategory::BluePrintMaterial;
    Id = box.Id;
    mColor = box.Color;
    // Level 0 means a box without a level and adds no suffix; otherwise the same suffix in
    // brackets follows both name and description.
    const std::string level = box.Level ? "(" + Lang::GetString("activity_build_class", box.Level) + ")" : "";
    SetName(Lang::GetString(box.Name, TroopsOfBox(box.Type)) + level);
    SetDesc(Lang::GetString(box.Desc, TroopsOfBox(box.Type)) + level);
    SetIcon(std::string(box.Icon));
}

// Points have no table row, so name, text and icon are fixed and no Id is set. Count is the amount
// to show.
BluePrintMaterialDisplayInfo::BluePrintMaterialDisplayInfo(int64_t coins) {
    Category = EnumItemPresenterCategory::BluePrintMaterial;
    Count.SetValue(coins);
    SetName(Lang::GetString(165588));            // "Exchange Points"
    SetDesc(Lang::GetString("paper_made_354"));  // "Comes with materials that you draw."
    SetIcon("exchange_store_coin");
}

// "pulp_a" lists the materials, "w_a" what may come out, with the weight of each.
void BluePrintMakeSingleModel::ParseFrom(const SFSObject& data) {
    // BoxInfo stays null if the table has no such box; CmdGetMakeData relies on that to leave the
    // box out.
    const int32_t id = data.EnsureGetInt("d_id");
    if (const auto box = Virtual_Blueprint_BoxConfig::GetDataById(id))
        BoxInfo = Make<BluePrintMaterialDisplayInfo>(*box);
    LockLevel = data.EnsureGetInt("u_lv");
    for (auto [material, count] : PairsOf(data.GetSFSArray("pulp_a"))) MaterialInfos.Set(material, count);
    // Weights are added up per colour and then turned into shares. Weights 30 and 10 in one colour
    // and 60 in another give 0.4 and 0.6.
    float total = 0;
    for (auto [goods, weight] : PairsOf(data.GetSFSArray("w_a"))) {
        const auto row = GoodsConfig::GetDataById(goods);
        // Unknown goods and weights below 1 are skipped before they reach the total, so the
        // remaining shares still add up to 1.
        if (!row || weight < 1) continue;
        ColorRates[static_cast<int32_t>(row->Color())] += float(weight);
        total += float(weight);
    }
    // No division by zero on a new model: a colour has an entry only after a weight of at least 1
    // went into the total, and without entries the loop does nothing.
    for (auto& [color, rate] : ColorRates) rate /= total;
}

// ---- the bag ----

auto ProduceBluePrintBagProvider::BagConfig() -> const OrderedMap<int32_t, Material>& {
    // Filled from the table on first use and kept from then on. The lists below hand out these
    // same objects, not copies, so counts must be changed in place.
    if (mMaterials.IsEmpty())
        for (const auto& row : Virtual_Blueprint_MaterialConfig::DataList())
            mMaterials.Set(row.Id, Make<BluePrintMaterialDisplayInfo>(row));
    return mMaterials;
}

// An id that isn't a material counts as 0, which spares the callers a check.
int64_t ProduceBluePrintBagProvider::GetBagItemCountById(int32_t id) {
    const Material material = GetBagItemDataById(id);
    return material ? material->Count.Value() : 0;
}

ItemPresenterInfoList ProduceBluePrintBagProvider::AllMaterials() {
    ItemPresenterInfoList all;
    for (const auto& [id, material] : BagConfig()) all.push_back(material);
    // Both keys are negated to sort downwards, by colour and then by id: colour 5 with id 3 comes
    // before colour 4 with id 9.
    SortByKey(all, [](const auto& material) { return std::pair(-material->Color(), -material->Id); });
    return all;
}

ItemPresenterInfoList ProduceBluePrintBagProvider::GetBagData() {
    ItemPresenterInfoList owned = AllMaterials();
    // Removes entries from the returned list alone; the materials with a count of 0 stay in
    // mMaterials for later gains.
    std::erase_if(owned, [](const auto& material) { return material->Count.Value() < 1; });
    return owned;
}

ItemPresenterInfoList ProduceBluePrintBagProvider::GetBoxData() const {
    ItemPresenterInfoList boxes;
    // Boxes are ordinary items, so their counts come from the general bag and not from mMaterials.
    // They keep the order of BoxIds, and the count is checked first so that only owned boxes are
    // fetched.
    for (int32_t id : BoxIds)
        if (Bag().GetItemCount(id) > 0) boxes.push_back(Ref<ItemInfo>(Bag().EnsureGetItemById(id)));
    return boxes;
}

// "m" are the materials: "i" is the id, "c" the count.
void ProduceBluePrintBagProvider::Parse(const SFSObject& data) {
    // Writes into the existing materials, and ids that the table doesn't know are skipped. A
    // material that isn't in the reply keeps its count.
    for (const SFSObject& record : data.GetSFSArray("m").Objects()) {
        if (const Material material = GetBagItemDataById(record.EnsureGetInt("i")))
            record.Read("c", material->Count).Read("ex_p_c", material->CoinCount).Read("cd", material->CDTime);
    }
    // Replaces the whole list of box ids, which GetBoxData goes through.
    BoxIds = ParseNumbers(data.EnsureGetUtfString("d_box"), ';');
}

// Here "c" is the new total, not a change. An empty record or an unknown material is ignored, so
// callers may pass a reply without one.
void ProduceBluePrintBagProvider::HandleSingleItemCountChange(const SFSObject& item) {
    const Material material = item ? GetBagItemDataById(item.EnsureGetInt("i")) : nullptr;
    if (!material) return;
    // Has to be compared before the count is overwritten. Going from 4 to 6 marks the material as
    // new; going from 6 to 4, as when it is used up in making, doesn't.
    if (item.EnsureGetInt("c") > material->Count.Value()) NewItems.insert(material->Id);
    material->Count.SetValue(item.EnsureGetInt("c"));
}

// Unlike the method above, this takes a change and not a total, and stops at 0: 3 with a change of
// -5 becomes 0. It marks nothing as new.
void ProduceBluePrintBagProvider::HandleItemCountChange(int32_t itemId, int32_t count) {
    if (const Material material = GetBagItemDataById(itemId))
        material->Count.SetValue(std::max<int64_t>(material->Count.Value() + count, 0));
}

// ---- whether it is open ----

void ProduceBluePrintCtrl::ParseInitExt(const SFSObject& data) {
    // Set first, because RefreshEntryBuilding at the end does nothing without it. The switch and
    // the level must also be read before IsFunctionOn is asked.
    mHasData = true;
    data.Read("o", FuncSwitch).Read("m_l", mUnlockLevel);
    // He already had what is in this reply, so it isn't shown as a gain.
    if (IsFunctionOn())
        BluePrintEnterDrawViewCmd().Send(
            {Systems().Building().Raw(), [this](const SFSObject& reply) { ApplyDraw(reply); }});
    RefreshEntryBuilding();
}

// Needs both the server's switch and a high enough base; reaching exactly mUnlockLevel is enough.
bool ProduceBluePrintCtrl::IsFunctionOn() const { return FuncSwitch && BaseLevel() >= mUnlockLevel; }

void ProduceBluePrintCtrl::RefreshEntryBuilding() {
    const Ptr<SpeBuildingModel> entry = Cast<SpeBuildingModel>(City().SpeBuildings.Get(entryBuilding));
    // The data and the building can arrive in either order. Whichever comes first ends here, so
    // this must be called again once the other is there.
    if (!entry || !mHasData) return;
    entry->UnlockLevelProperty = mUnlockLevel;
    // Registers for the base reaching the unlock level, so the entry can react to a level-up
    // without new data from the server.
    Systems().Building()->BaseLevelReactiveCtrl().RegisterLevelUpHandle(BaseLevelUpHandlers::FlyFishUnlock,
                                                                        mUnlockLevel);
    if (const Ptr<BuildingLogic> logic = EntryLogic()) logic->ReloadHud(/*assetBundleUpdate=*/false);
    RefreshEntryBuildingRender();
}

void ProduceBluePrintCtrl::RefreshEntryBuildingRender() {
    // The building disappears only if the server has switched the feature off. A base that is
    // still too low keeps it visible, and before the first data nothing is removed, as the switch
    // isn't known yet.
    if (FuncSwitch || !mHasData) return;
    if (const Ptr<BuildingLogic> logic = EntryLogic()) logic->DestoryRender();
}

void ProduceBluePrintCtrl::ShowMainView(EnumProduceBluePrintMainViewTabType tabType) {
    // The view is created inside the reply, after bag and points are read, so it starts with
    // current counts. If no reply is handled, no view opens.
    auto open = [this, tabType](const SFSObject& reply) {
        ProduceBluePrintBagProvider.Parse(reply);
        reply.Read("ex_p", BluePrintCoin);
        UIManager::CreateActionBarView<ProduceBluePrintMainView>()->SetInitTabType(static_cast<int32_t>(tabType));
    };
    BluePrintEnterCmd().LeadsOn().Send({Systems().Building().Raw(), open});
}

// ---- drawing ----

// There are no gains to show in this reply: ShowMainView has just read what he has.
void ProduceBluePrintCtrl::SendGetMaterialViewEnterCmd(Callback<> callback) {
    Command command = BluePrintEnterDrawViewCmd();
    // Uses the same handler as a real draw. With the counts up to date, both differences in
    // ShowGains come out as 0 points and no drawn material.
    command.Loading().Send(OnDrawReply(std::move(callback)));
}

void ProduceBluePrintCtrl::SendGetMaterialCmd(int32_t selectId, Callback<> callback) {
    BluePrintDrawCmd(selectId).Waiting().Send(OnDrawReply(std::move(callback)));
}

// The order matters: gains need the old counts, ApplyDraw then overwrites them, and the callback
// runs last so that it sees the new state.
Callback<SFSObject> ProduceBluePrintCtrl::OnDrawReply(Callback<> callback) {
    return {Systems().Building().Raw(), [this, callback](const SFSObject& reply) {
                ShowGains(reply);
                ApplyDraw(reply);
                callback();
            }};
}

// Call it before the counts are updated, as it shows the difference.
void ProduceBluePrintCtrl::ShowGains(const SFSObject& reply) {
    ItemPresenterInfoList gains;
    const SFSObject drawn = reply.GetSFSObject("m");
    // Without "m" the lookup uses id 0. The reply holds totals, so the gain is a difference: a
    // count of 7 with 5 in the bag shows 2. It goes into a new display object, which leaves the
    // count in the bag alone.
    if (const auto row = Virtual_Blueprint_MaterialConfig::GetDataById(drawn ? drawn.EnsureGetInt("i") : 0))
        gains.emplace_back(Make<BluePrintMaterialDisplayInfo>(*row))
            ->Count.SetValue(drawn.EnsureGetInt("c") - ProduceBluePrintBagProvider.GetBagItemCountById(row->Id));
    // Points work the same way: 120 in the reply with 100 stored shows 20. If they stayed equal or
    // fell, no entry is added.
    if (const int64_t coins = reply.EnsureGetLong("ex_p") - BluePrintCoin.Value(); coins > 0)
        gains.push_back(Make<BluePrintMaterialDisplayInfo>(coins));
    if (!gains.empty())
        Systems().Item()->GetRewardController().HandleMyRewardAlert(gains, EnumRewardAlertType::ShowRewardList);
}

// The drawn material, his points, and when he may draw again.
void ProduceBluePrintCtrl::ApplyDraw(const SFSObject& reply) {
    // A reply without a drawn material changes no count here, but points and draw time are still
    // updated.
    ProduceBluePrintBagProvider.HandleSingleItemCountChange(reply.GetSFSObject("m"));
    reply.Take("ex_p", BluePrintCoin);
    // The server sends milliseconds and the field holds seconds, so 5500 becomes 5. The division
    // comes before the cast because the milliseconds need 64 bits.
    BluePrintDrawCdTime = static_cast<int32_t>(reply.EnsureGetLong("n_t") / 1000);
}

// ---- making ----

void ProduceBluePrintCtrl::CmdGetMakeData(int32_t type, Callback<Boxes> callback) {
    // A type is requested once; later calls run the callback at once, before this method returns.
    // Callers must therefore be ready for the callback before they call. An empty list is cached
    // too.
    if (const Boxes* cachedBoxes = mBoxesByType.Find(type)) return callback(*cachedBoxes);
    auto onListed = [this, type, callback](const SFSObject& reply) {
        Boxes boxes;
        for (const SFSObject& record : reply.GetSFSArray("d_array").Objects()) {
            const Ref<BluePrintMakeSingleModel> box = Make<BluePrintMakeSingleModel>();
            box->ParseFrom(record);
            // Boxes without a table row are dropped here, so those in the cache have a BoxInfo to
            // show.
            if (box->BoxInfo) boxes.push_back(box);
        }
        // Stored before the callback runs, so a callback that asks for the same type again gets
        // the cached list and sends no second command.
        mBoxesByType.Set(type, boxes);
        callback(boxes);
    };
    Command command = BluePrintMakePreviewCmd(type);
    command.Loading().Send({Systems().Building().Raw(), onListed});
}

void ProduceBluePrintCtrl::CmdMakeBox(int32_t boxId, Callback<> callback) {
    auto onMade = [this, callback](const SFSObject& reply) {
        // The records carry what is left of the materials used, as totals, so each goes through
        // the same update as a drawn material.
        for (const SFSObject& item : reply.GetSFSArray("p_i_a").Objects())
            ProduceBluePrintBagProvider.HandleSingleItemCountChange(item);
        // Only to be shown: the call below adds the rewards to his bag.
        const ItemPresenterInfoList rewards = RewardItemFactory::Parse2RewardList(reply.GetSFSArray("rwd"));
        // The ids of made items share one set with newly drawn materials.
        for (const auto& reward : rewards) ProduceBluePrintBagProvider.NewItems.insert(reward->Id);
        // None suppresses the alert of this call, because the list parsed above is shown in its
        // own alert right after. Otherwise the player would see the rewards twice.
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("rwd"),
                                                                     EnumRewardAlertType::None);
        if (!rewards.empty()) UIManager::CreateGetRewardListAlert(rewards);
        // Runs after the counts and the bag are updated, so the caller can simply read them again.
        callback();
    };
    BluePrintMakeCmd(std::to_string(boxId)).Waiting().Send({Systems().Building().Raw(), onMade});
}
