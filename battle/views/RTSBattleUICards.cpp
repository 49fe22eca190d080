// The cards of troops and skills, which share one selection, and the morale that pays for skills.

#include "activities/alliances/newyearboss/NewYearRTSActivity.h"
#include "battle/combat/BattleContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSMorale.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/map/GroundInputEvent.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/views/BattleUIParts.h"
#include "battle/views/RTSBattleUI.h"
#include "config/combat/BattleTables.h"
#include "engine/core/Random.h"
#include "engine/math/Round.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroSources.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/core/GuideController.h"
#include "ui/ViewParts.h"

// ---- the cards ----

void RTSBattleUI::ShowTroops() {
    // AfterSendTroop and OnHeroGroupWiped hand over a hero's uuid, by which the handlers find the
    // card; the entry event selects the first card.
    Battle().PostEnterBattleMap.AddListener({this, &RTSBattleUI::OnPostEnterBattleMap});
    Battle().GroundInputEvent->AfterSendTroop.AddListener({this, &RTSBattleUI::OnAfterSendTroop});
    Battle().OnHeroGroupWiped.AddListener({this, &RTSBattleUI::OnTroopWiped});
    // InitTroop sorts the attackers in place, so it has to run before the cards are filled by
    // index.
    BattleUIController->InitTroop();
    const RefList<RTSUnitClusterConfig>& groups = RTSBattleLayer::Find()->UnitConfigs->AttackerConfigs;
    // Card i belongs to group i. A group whose hero isn't found leaves its card unlaunched, and
    // the next group doesn't move up: if hero 1 of 0, 1, 2 is missing, cards 0 and 2 are launched.
    // Groups beyond the last card get none.
    for (size_t i = 0; i < std::min(mTroops.size(), groups.size()); ++i)
        if (OwnHeroes().GetHeroByUUID(groups[i]->CfgHeroUid)) mTroops[i]->Launch(groups[i]->CfgHeroUid);
}

void RTSBattleUI::ShowSkills() {
    // This sets MovePower and ActiveSkillHeroUidList, both read below, so it comes first. It also
    // reorders the attackers, but the troop cards launched before keep their heroes.
    BattleUIController->InitRtsSkill();
    const bool isLesson =
        Systems().Guide()->GetCurrentGuideType() == Section_Index_Enum::Section_Newer_Maincity_Rtsbattle ||
        Battle().PreparationData->Id == BattleMapArrangement::FIRSTTRY_ID;
    // Both the number of cards in use and the index of the next one. With the move skill and four
    // heroes' skills it ends at 5.
    size_t filled = 0;
    if (!isLesson && BattleUIController->MovePower >= 1) {
        mSkills.front()->LaunchDefault();  // the skill that moves troops
        filled = 1;
    }
    for (const std::string& uuid : BattleUIController->ActiveSkillHeroUidList) {
        // Skills that find no card are left out. The list is in button order, so these are the
        // ones at its end.
        if (filled == mSkills.size()) break;
        mSkills[filled]->Launch(uuid);
        ++filled;
    }
    Battle().AfterCastSkill.AddListener({this, &RTSBattleUI::OnSkillCast});
    PlaceMorale(static_cast<int32_t>(filled));
}

void RTSBattleUI::OnPostEnterBattleMap() {
    // A troop is selected from the start, so the first placement needs no choice of a card.
    SelectedNode(mTroops.front()->UUID(), NoSkill);
    Systems().Guide()->Controller.StartRTSStoryGuidePre(Battle().PreparationData->Id);
    MessageBroker::Publish(RTSBattleOnEnter());
}

void RTSBattleUI::SelectedNode(const std::string& uuid, int32_t skillId) {
    const std::vector<std::string>& sent = Battle().GroundInputEvent->AlreadySentTroopIds;
    // An empty uuid and a troop already sent both give false: the lines at the places are hidden,
    // and the troop cards are handed an empty uuid.
    const bool canBeSent = !uuid.empty() && std::ranges::find(sent, uuid) == sent.end();
    RTSBattleLayer::Find()->GroundInputSubsets->Foreach(
        [canBeSent](GroundInputEntity& place) { place.SetFullLineVisible(canBeSent); });
    for (const Ref<RTSBattleUI_NodeTroop>& troop : mTroops) troop->SetAsSelected(canBeSent ? uuid : "");
    Battle().GroundInputEvent->SetSelectedTroopUuid(uuid);  // nobody is sent twice
    // Zero counts as a skill id; NoSkill is -1 and turns the frame off.
    Battle().SetSceneFrameVisible(skillId >= 0);
    Battle().SetSelectedSkillId(skillId);
    for (const Ref<RTSBattleUI_NodeSkill>& skill : mSkills) skill->SetAsSelected(skillId);
}

void RTSBattleUI::OnAfterSendTroop(std::string uuid) {
    const std::vector<std::string>& sent = Battle().GroundInputEvent->AlreadySentTroopIds;
    // The search starts at the first card, not behind the one just sent: of A, B, C, sending B
    // selects A if A is still waiting. The sent list must already hold the new troop here, or the
    // same one would be chosen again.
    const auto next = std::ranges::find_if(mTroops, [&sent](const Ref<RTSBattleUI_NodeTroop>& troop) {
        return std::ranges::find(sent, troop->UUID()) == sent.end();
    });
    // Once all are sent, neither a troop nor a skill is selected.
    SelectedNode(next == mTroops.end() ? "" : (*next)->UUID(), NoSkill);
}

void RTSBattleUI::OnTroopWiped(std::string uuid) {
    const auto wiped = std::ranges::find(mTroops, uuid, [](const auto& troop) { return troop->UUID(); });
    // A group without a card is possible, as there may be more groups than cards.
    if (wiped != mTroops.end()) (*wiped)->SetGray(true);
}

void RTSBattleUI::OnSkillCast(int32_t skillId) {
    const auto cast = std::ranges::find(mSkills, skillId, [](const auto& skill) { return skill->SkillId; });
    if (cast != mSkills.end()) (*cast)->UpdateMoraleCost();
}

// ---- morale ----

void RTSBattleUI::PlaceMorale(int32_t skillCount) {
    constexpr int32_t perRow = 3;
    // Rounded up to full rows: 0 skills give 0 rows, 1 to 3 give 1, and 5 give (5 + 2) / 3 = 2.
    const size_t rows = static_cast<size_t>((skillCount + perRow - 1) / perRow);
    // The row count is itself the index, so place 0 is for no skills at all, and a count too high
    // takes the last place. There must be at least one place, since size() - 1 would wrap around
    // on an empty list.
    mMorale->SetParent(mMoralePlaces[std::min(rows, mMoralePlaces.size() - 1)], /*keepWorldPlace=*/false);
    mMorale->SetAnchoredPosition({});
    mFlyingMorale = AddSubitemToNode<FlyMoraleEffect>(mMorale);
    mFlyingGoods = AddSubitemToNode<FlyMoraleEffect>(mMorale);
    Battle().OnDefenderDead.AddListener({this, &RTSBattleUI::GainMorale});
    Battle().Morale->MoraleShowValue.Subscribe({this, &RTSBattleUI::CountMoraleTo}).AddTo(Disposables());
}

// The number counts up or down from the one that he sees.
void RTSBattleUI::CountMoraleTo(float moraleValue) {
    constexpr double MORALE_CHANGE_DURATION = 0.5;
    // Only one count may write the text at a time. The killed one leaves mShownMorale where it
    // stopped, and the next goes on from there.
    if (mMoraleChangeTween) mMoraleChangeTween->Kill();
    // The start is copied, because mShownMorale changes at every step. From 10 to 25, a share of
    // 0.5 gives 10 + 7 = 17, and a share of 1 gives exactly 25.
    const auto show = [this, from = mShownMorale, to = Truncate32(moraleValue)](float share) {
        mShownMorale = from + Truncate32(static_cast<float>(to - from) * share);
        mMoraleText->SetText(std::to_string(mShownMorale));
    };
    mMoraleChangeTween = Tween::Value<float>(this, 0, 1, MORALE_CHANGE_DURATION, {this, show});
}

void RTSBattleUI::GainMorale(int32_t cfgId, Vector3 worldPos) {
    // The morale is added at once and doesn't wait for the flight. A building without a row adds
    // none, though the effect still plays.
    if (Ptr<const RtsbuildingConfigLine> row = RtsbuildingConfig::GetDataById(cfgId))
        Battle().Morale->AddMorale(row->Morale);
    // The callback reads the morale when it runs, not when the flight starts, so what was gained
    // or spent meanwhile is counted too.
    mFlyingMorale->PlayEffect(mMoraleIcon, worldPos, mMoraleIcon->Position(),
                              {this, [this] { CountMoraleTo(Battle().Morale->MorlaeSecNum()); }},
                              /*cloneItem=*/true);
}

// ---- what buildings drop at new year ----

void RTSBattleUI::ListenForDrops() {
    // A dead defender then triggers both GainMorale and DropGoods. DropGoods needs mFlyingGoods,
    // which PlaceMorale creates, so that must have run before the first one dies.
    if (Battle().PreparationData->GameType == EnumRTSGameType::RTS_ACTIVITY_NEWYEAR)
        Battle().OnDefenderDead.AddListener({this, &RTSBattleUI::DropGoods});
}

void RTSBattleUI::DropGoods(int32_t cfgId, Vector3 worldPos) {
    using Event = NewYearRts::NewYearRTSActivityInfo;
    const auto cell = Event::FindAttackedCell();
    // The limit covers all drops counted so far: with a MaxItemNum of 3, a fourth is refused.
    if (!cell || Event::Find()->AttackFlyBoxNum >= cell->MaxItemNum) return;
    const auto drops = [cfgId](std::string_view id) { return ParseNumber<int32_t>(id) == cfgId; };
    // The building must be in the list, so "12;15" lets 15 drop but not 1. Only then is there a
    // roll: with a Prob of 30, a 30 still drops and a 31 doesn't.
    if (!std::ranges::any_of(Split(cell->Building_id, ';'), drops) || Random::Range(1, 100) > cell->Prob) return;
    ++Event::Find()->AttackFlyBoxNum;  // reported with the result: the server gives him as many
    // The drop is counted by now; if the item isn't found, only the flight is left out.
    if (Ptr<ItemInfo> item = Bag().EnsureGetItemById(cell->ItemId))
        mFlyingGoods->PlayGoodsEffect(mMoraleIcon, worldPos, item->Icon());
}
