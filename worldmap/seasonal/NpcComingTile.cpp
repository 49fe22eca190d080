/*
 * Reads visitors' cities from the server's data, labels them on the map and fills their pop-up.
 * Parse gives the tile what its plate shows. Open leads to ShowVisitor, which lays the pop-up out
 * from the tile alone and then asks the server for the rest; ShowDetail completes it from the
 * reply and hands rewards on to ShowReward. The visitor's kind, found through MonsterId in
 * Npc_ComingConfig, decides which lines appear. ShowDetail and ShowReward rely on mVisitor, so it
 * has to be set before the request goes out.
 */
#include "worldmap/seasonal/NpcComingTile.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/npccoming/NpcComingActivity.h"
#include "app/specs/ResourceSpec.h"
#include "app/specs/RewardType.h"
#include "app/specs/SmallSpecs.h"
#include "city/buildings/BuildingSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/combat/MonsterTables.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/popups/TileDetailViewHelper.h"

namespace {

// TypeOf casts the table's number unchecked, so this order has to match Type in Npc_ComingConfig:
// 0, 1, 2. Any other number equals none of the kinds, and the pop-up then hides the lines for
// armies, attacks and rewards.
enum class VisitorType { Hunted = 0, Limited, WithArmies };

VisitorType TypeOf(const NpcComingTileModel& visitor) {
    return static_cast<VisitorType>(Npc_ComingConfig::EnsureGetMonsterConfigById(visitor.MonsterId)->Type);
}

// How strong the visitors are for a commander of his level.
std::string PowerLevelText() {
    constexpr int32_t highest = 30;  // that the table knows
    // A level above 30 is looked up as 30, so a commander of level 34 gets the text of the row
    // that spans 30. Both ends of a row count, and if no row fits, the text is empty.
    const int32_t level = std::min(BaseLevel(), highest);
    for (const auto& row : Npc_Coming_DifficultyConfig::DataList())
        if (row.Min <= level && level <= row.Max) return Lang::GetString(Format("powerlevel_{0}", row.Powerlevel));
    return "";
}

}  // namespace

// ---- models ----

void NpcComingTileDetailModel::ParseFrom(const SFSObject& data) {
    PlayerTileDetailModel::ParseFrom(data);
    data.Take("leftarmy", LeftArmy).Take("armyKill", ArmyKill);
    // Without a reward object the fields keep their defaults, a null item and an amount of 0, for
    // which ShowReward hides its line.
    if (!data.GetData("reward").Is<SFSObject>()) return;
    const SFSObject reward = data.GetSFSObject("reward");
    reward.Take("v", RewardValue);
    // If the id has no row, this is null and the reward is shown by its RewardType instead.
    RewardConfig = GoodsConfig::GetDataById(reward.EnsureGetUtfStringAsInt("id", 0));
    // A reward has the number of its resource, except for army crystals.
    const int32_t type = reward.EnsureGetInt("t");
    RewardType = EnumRewardType{type} == EnumRewardType::R_ArmyCrystal ? EnumWorldResourceType::ArmyCrystal
                                                                       : EnumWorldResourceType{type};
}

std::string NpcComingTileModel::Name() const {
    return Lang::GetString(Npc_ComingConfig::EnsureGetMonsterConfigById(MonsterId)->Name);
}

// The order of the keys matters, as a later one overwrites Level: if the data hold both "v" and
// "l", "l" wins because it is read last.
void NpcComingTileModel::Parse(const IDataReader& reader) {
    FieldMonsterTileModel::Parse(reader);
    // Ours sends only "l". Live servers may have it in one of the others, which are times on other tiles.
    for (const char* key : {"pt", "v", "ft", "pt_resource", "l"}) reader.Take(key, Level);
}

Ref<TileDetailModel> NpcComingTileModel::ParseTileDetailModel(const SFSObject& reply) {
    // A reply without "npc" is parsed as an empty object.
    const SFSObject visitor = reply.GetSFSObject("npc");
    return ParsedDetail<NpcComingTileDetailModel>(visitor ? visitor : SFSObject());
}

// ---- its plate ----

void BigMapNpcComingHud::OnBind(Binder& node) {
    node("ScaleRoot/PlayerNameText", mPlayerNameText)("ScaleRoot/LevelImage", mLevelBackground);
    node("ScaleRoot/LevelImage/LevelNumberText", mLevelNumberText);
}

void BigMapNpcComingHud::SetModel(const Ref<BaseTileModel>& model) {
    const Ref<NpcComingTileModel> visitor = Cast<NpcComingTileModel>(model);
    if (!visitor) return;
    mPlayerNameText->SetText(visitor->Name());
    // Level 0 hides the badge and with it the number, which is its child.
    mLevelBackground->SetActive(visitor->Level > 0);
    mLevelNumberText->SetText(std::to_string(visitor->Level));
}

// ---- its pop-up ----

void BigMapNpcComingView::Open(const Ref<NpcComingTileModel>& model) {
    ShowBigMapView<BigMapNpcComingView>()->ShowVisitor(model);
}

void BigMapNpcComingView::OnBind(Binder& node) {
    TileDetailView::OnBind(node);
    node("Details/mPowerLine/Value", mPowerValueText)("Details/mKillLine/Value", mKillValueText);
    // One node is bound twice: as a node to switch the whole line, and as a text to fill it. The
    // attack line below works the same way.
    node("Details/mArmyCountText", mArmyLine)("Details/mArmyCountText", mArmyCountText);
    node("Details/mServerIdText", mServerIdText);
    node("Details/mAttackTimeText", mAttackLine)("Details/mAttackTimeText", mAttackTimeText);
    node("Details/mRewardLine", mRewardLine)("Details/mRewardLine/Texts/Title", mRewardName);
    node("Details/mRewardLine/Icon", mRewardIcon)("Details/mRewardLine/Texts/Value", mRewardValue);
    MirrorLinesInArabic(Root()->Find("Details"));
}

void BigMapNpcComingView::ShowVisitor(const Ref<NpcComingTileModel>& model) {
    mVisitor = model;
    AttachTo(model, model->Name());
    mTemplate->SetShareInfo(model->Name());
    const VisitorType type = TypeOf(*model);
    mArmyLine->SetActive(type == VisitorType::WithArmies);
    mAttackLine->SetActive(type == VisitorType::Limited);
    // Hidden until the reply tells whether there is anything to bring.
    mRewardLine->SetActive(false);
    if (IsLookAtCurrentBattleField()) {
        AddAction("108723", TileDetailViewHelper::ShowMarchView);  // "Attack"
        TileDetailButtonHelper::CheckAddAllianceMark(*this);
    }
    SetWaitingVisible(true);
    RequestDetail<NpcComingTileDetailModel>({this, &BigMapNpcComingView::ShowDetail});
}

void BigMapNpcComingView::ShowDetail(const Ref<NpcComingTileDetailModel>& detail) {
    const VisitorType type = TypeOf(*mVisitor);
    const Ptr<NpcComings::NpcComingActivity> event = GetActivity<NpcComings::NpcComingActivity>();
    mServerIdText->SetText(Lang::GetString(Lang::Kingdom, ServerSpec::Label(mVisitor->ServerId)));
    mKillValueText->SetText(Format("{0:N0}", detail->ArmyKill));
    mPowerValueText->SetText(type == VisitorType::WithArmies ? Format("{0:N0}", detail->Power) : PowerLevelText());
    mArmyCountText->SetText(Lang::GetString("163493", detail->LeftArmy));  // "Armies left: {0}"
    // The remaining attacks come from the event, not from the reply; without the event the line
    // reads 0.
    mAttackTimeText->SetText(Lang::GetString("remaining_attack_time", event ? event->Info.NPC2RemainingAttacks : 0));
    if (type == VisitorType::Hunted || type == VisitorType::Limited) ShowReward(*detail);
}

void BigMapNpcComingView::ShowReward(const NpcComingTileDetailModel& detail) {
    const auto item = detail.RewardConfig
                          ? RewardItemFactory::CreateRewardItem(detail.RewardConfig->Id, detail.RewardValue)
                          : nullptr;
    // An item or a resource alone isn't enough: with an amount of 0 the line stays hidden. For
    // visitors of the Limited kind the amount serves only for this check, as its number isn't
    // shown.
    const bool bringsIt = (item || static_cast<int32_t>(detail.RewardType) > 0) && detail.RewardValue > 0;
    mRewardLine->SetActive(bringsIt);
    if (!bringsIt) return;
    mRewardName->SetText(item ? item->Name() : ResourceSpec::GetResourceNameByType(detail.RewardType));
    mRewardIcon->SetHotImageId(item ? item->Icon() : ResourceSpec::GetResourceIconByType(detail.RewardType));
    // How much the others bring depends on the fight: "Amount varies".
    const bool isFixed = TypeOf(*mVisitor) == VisitorType::Hunted;
    mRewardValue->SetText(isFixed ? std::to_string(detail.RewardValue) : Lang::GetString("163538"));
}
