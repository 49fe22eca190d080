// The panel of one member or applicant. It may be closed before a question is answered, so these functions keep the
// player, not the panel.

#include "alliance/views/AllianceViewParts.h"
#include "alliance/views/members/AllianceInfoMemberCell.h"
#include "alliance/views/members/MemberButtons.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/types/ItemIds.h"
#include "engine/ui/Canvas.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "social/chat/ChatSystem.h"
#include "social/mail/MailSystem.h"
#include "ui/alerts/CurrencyConfirmAlert.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {
namespace MemberDeeds {

using Member = Ref<AllianceMemberModel>;
// The lowest base level of the player for handing over the leadership, changing ranks, removing
// members and choosing a king. Replacing an absent leader doesn't ask for it.
constexpr int32_t minBaseLevel = 4;

AllianceManager& Manager() { return Alliances::System().AllianceMgr; }
void Ask(const std::string& question, Callback<> then) { UIManager::CreateConfirmAlert(question, then); }
bool HasLetter() { return Bag().IsEnoughItemCount(ItemIds::GiftLetter, 1); }

// Shows the toast itself, so callers just return on false. At level 3 the toast names level 4; at
// level 4 the check passes.
bool CheckBaseLevel() {
    const bool isEnough = BaseLevel() >= minBaseLevel;
    if (!isEnough) ToastOf("system_alliance_tips", minBaseLevel);
    return isEnough;
}

// Runs after the confirmation. If the command fails, the panel closes. If it succeeds, the panel
// stays open and the member list is requested again, as both players' ranks decide the buttons.
void HandOver(const Member& target, const Callback<>& close) {
    Manager().SendAllianceLeaderTransCommand(target->Uid, [target, close](bool isDone) {
        if (!isDone) return close();
        Alliances::System().MemberCtrl.RefreshAllianceMemberInfo(target->AllianceId);  // its new list renews the panel
    });
}

void Transfer(const Member& target, const Callback<>& close) {
    if (target->IsSystemAlliance) return ToastOf("E115501");  // "That can't be done in an alliance that the..."
    if (!CheckBaseLevel()) return;
    // "Hand the leadership of the..."
    Ask(Lang::GetString(115112, AsTyped(target->Name)), [target, close] { HandOver(target, close); });
}

// Opens the alert in both cases, but its button works only if the leader is offline and has been
// so for at least 7 days. With 6 days he counts as recent and the text states the conditions; at
// exactly 7 days the comparison fails and he can be replaced. While he is online, OffLineTime
// doesn't matter.
void Replace(const Member& leader, const Callback<>& close) {
    constexpr int32_t longAbsence = 7 * TimeHelper::ONE_DAY;
    const bool isRecent = leader->Online || TimeHelper::GetWorldTimestampInSec() - leader->OffLineTime < longAbsence;
    const int32_t price = Alliances::Costs().K5;  // as much as founding an alliance
    // "A leader who has been away for 7 days can be...", "Your leader has been away for 7 days. Take over..."
    const std::string text = Format(isRecent ? Lang::GetString(115252) : Lang::GetString(115254), price);
    const std::string button = Lang::GetString(115251);  // "Replace leader"
    // The command names no player, so the callback needs only the panel's close function and not
    // the leader.
    UIManager::CreateCurrencyConfirmAlert(text, button, price, [close] {
        Manager().ReplaceAllianceLeader();
        close();
    })->SetButtonIneractive(!isRecent);
}

// Moves the member by one rank, from 2 to 3 or from 2 to 1. There is no check of the range here:
// MemberButtonsFor enables the buttons only where the new rank stays at 1 or more and below the
// viewer's own.
void ChangeRank(const Member& target, bool isUp) {
    if (!CheckBaseLevel()) return;
    const int32_t rank = target->Rank + (isUp ? 1 : -1);
    // "Change the rank of {0} from {1} to {2}?"
    Ask(Lang::GetString(115114, AsTyped(target->Name), target->Rank, rank), [=] {
        // The new rank is written to the model only in the command's callback, so declining the
        // question changes nothing. The lambdas copy the reference, which keeps the model alive if
        // the panel closes first.
        Manager().SendChangeMemberRankCmd(target->Uid, rank, target->AllianceId, isUp, target->Name,
                                          [=] { target->Rank = rank; });
    });
}

// The message is another player's text, so it is shown as typed and not read as rich text.
void ReadMessage(const Member& target) {
    if (target->Message.empty()) return ToastOf(115503);  // "This player has left no message."
    UIManager::CreateConfirmAlert(target->Message)->ShowContentAsTyped();
}

// Tries three things in order: the army of a reinforcement that stands at the member's city, a
// toast if he has no city on the map, and else a request for the reinforcement count there.
void Reinforce(const Member& target) {
    // Only troops that have arrived can be looked at, though the button says "Troops sent" from their start on.
    WorldMapMarchController& marches = Systems().WorldMap()->MarchController();
    if (const Ref<MarchQueueEntry> march = marches.RunningMarches.Get(marches.GetReinforcementAt(target->PointId)))
        return Systems().WorldMap()->ShowMarchArmyInfoView(march);
    if (target->PointId == 0) return ToastOf("E17010");  // "This member's city is not on the map."
    Manager().RequestReinforceCount(target->PointId);
}

// The panel closes after the confirmation, whether or not the invitation was sent.
void InviteMove(const Member& target, const Callback<>& close) {
    Ask(Lang::GetString(115287), [target, close] {  // "Invite this member to move next to the alliance?"
        // He is asked, but below rank 3 nothing is sent.
        if (target->IsSelfAllianceMember() && Me().AllianceRank > AllianceRankType::Rank_2)
            Manager().InviteMoveCity(target->Uid);
        close();
    });
}

// Two questions, one after the other. Declining either of them sends nothing and leaves the panel
// open.
void ChooseKing(const Member& target, const Callback<>& close) {
    if (!CheckBaseLevel()) return;
    Ask(Lang::GetString(110017, AsTyped(target->Name)), [target, close] {  // "Make {0} the king?"
        Ask(Lang::GetString(110018), [target, close] {  // "The choice of a king can't be taken back. Are..."
            Manager().SendKingdomKingChooseCommand(target->Uid);
            close();
        });
    });
}

void Trade(const Member& target) {
    Alliances::System().HelpCtrl.ShowAllianceResourceHelpView(target->Uid, target->MainCityLv, target->PointId);
}

void WriteMail(const Member& target) {
    // The letter is counted again here, as the button's state dates from the last ShowMember and
    // the bag may have changed since.
    if (HasLetter()) Systems().Mail()->ShowMailWriteView(ItemIds::GiftLetter, target->Name, target->Uid);
}

// The second half of Do, for actions that need nothing more from the panel. They get no close
// function, as it has already been called. The actions that Do handles itself end in the default
// case.
void DoOnceClosed(MemberAction action, const Member& target) {
    using Action = MemberAction;
    switch (action) {
        case Action::Accept: Alliances::System().MemberCtrl.SendAcceptAllianceApplyCommand(target->Uid); break;
        case Action::Refuse: Manager().SendRefuseAllianceApplyCommand(target->Uid); break;
        case Action::Profile: Systems().Player()->ShowPlayerInfoView("", target->Uid); break;
        case Action::Reinforce: Reinforce(target); break;
        case Action::Trade: Trade(target); break;
        case Action::Mail: WriteMail(target); break;
        case Action::Chat: Systems().Chat()->ShowPrivateChatRoom(target->Uid); break;
        default: break;
    }
}

// The target is a copy, as the panel that keeps it may be closed first.
void Do(MemberAction action, Member target, const Callback<>& close) {
    using Action = MemberAction;
    // The listed actions ask or show something over the panel and decide themselves when it
    // closes; ChangeRank and ReadMessage leave it open. Any other action closes the panel first
    // and then goes to DoOnceClosed, so a new action that needs the panel must get its own case
    // here.
    switch (action) {
        case Action::Transfer: return Transfer(target, close);
        case Action::Replace: return Replace(target, close);
        case Action::Promote: return ChangeRank(target, /*isUp=*/true);
        case Action::Demote: return ChangeRank(target, /*isUp=*/false);
        case Action::Kick: return Alliances::AskToKick(target->Uid, target->Name, target->AllianceId, close);
        case Action::ReadMessage: return ReadMessage(target);
        case Action::InviteMove: return InviteMove(target, close);
        case Action::ChooseKing: return ChooseKing(target, close);
        default: close(); return DoOnceClosed(action, target);
    }
}

// Collects all that the button rules depend on, so that MemberButtonsFor needs no other system
// except through Has. It is a snapshot: a change in the bag, the marches or the rights shows only
// after the next ShowMember. A king may be chosen while RelinquishEndTime lies in the future; a
// time equal to now is too late.
MemberButtonCase CaseOf(const AllianceMemberModel& target) {
    const CurrentPlayerModel& viewer = Me();
    return {.OwnRank = static_cast<int32_t>(viewer.AllianceRank),
            .TargetRank = target.AdapterRank(),
            .IsSelf = target.IsSelf(),
            .IsSameAlliance = target.IsSelfAllianceMember(),
            .IsCross = viewer.IsInForeverMigrationAlliance(),
            .HasTradeBuilding = City().getMaxLvBuildByType(EnumBuildingType::STABLE) != nullptr,
            .HasLetter = HasLetter(),
            .HasMarchThere = bool(Systems().WorldMap()->MarchController().OwnMarchTo(target.PointId)),
            .MayChooseKing = viewer.RelinquishEndTime > TimeHelper::GetWorldTimestampInSec(),
            .Has = &Alliances::May};
}

}  // namespace MemberDeeds

// Button i shows mStates[i] and runs its action, so both lists must keep the same order and
// length. mMember is null until ShowMember, which therefore has to follow the opening at once, as
// in ShowAllianceManagerFunView.
class AllianceManagerFunView : public UIAlertBody {
public:
    void ShowMember(const Ref<AllianceMemberModel>& member) {
        mMember = member;
        mHead->SetMemberInfo(member);
        // Ranks from 1 to the leader's have an icon. For any other the icon is hidden, which also
        // removes the one left from an earlier call.
        const bool isRanked = member->Rank >= 1 && member->Rank <= AllianceLeaderRank;
        mRankIcon->SetActive(isRanked);
        if (isRanked) Alliances::ShowIcon(mRankIcon, AllianceMemberCtrl::GetRankIcon(member->Rank));
        mStates = MemberButtonsFor(MemberDeeds::CaseOf(*member));
        for (size_t i = 0; i < mButtons.size(); ++i) {
            mButtons[i]->SetButtonText(Lang::GetString(mStates[i].LabelKey));
            mButtons[i]->SetInteractable(mStates[i].IsEnabled);
        }
    }

private:
    void OnBind(Binder& node) override {
        node("Top/Head", mHead)("Top/RankIcon", mRankIcon);
        mHead->Root()->GetOrAdd<AlphaGroup>()->SetTakesHits(false);
        // The lambda looks up the action at the time of the tap, so the buttons are bound once and
        // still follow each later ShowMember.
        node("Buttons/Button{0}", mButtons, mStates.size(), [this](int index) {
            MemberDeeds::Do(mStates[index].Action, mMember, {this, &AllianceManagerFunView::CloseAlert});
        });
    }

    void OnInitializeComponent() override {
        Alliances::System()
            .MemberCtrl.OnRefreshAllianceMemberInfo.Subscribe({this, &AllianceManagerFunView::OnMembers})
            .AddTo(Disposables());
    }

    // Finds the same player in the new list by his uid and shows that list's model in place of the
    // old one. If he is missing, or the list belongs to another alliance than his, the panel has
    // nothing valid to show and closes.
    void OnMembers(const Ref<AllianceMemberListData>& list) {
        const Ptr<AllianceMemberModel> member = list->GetAllianceMemberInfoByUid(mMember->Uid);
        if (!member || list->AllianceId != mMember->AllianceId) return CloseAlert();
        ShowMember(member);
    }

    Ref<AllianceMemberModel> mMember;
    MemberButtonList mStates{};
    Ref<AllianceInfoMemberCell> mHead;
    Ref<AdvancedImage> mRankIcon;
    RefList<StyledButton> mButtons;
};

}  // namespace

// The request for stored resources comes before any question, as its answer decides how many there
// are. The panel closes without waiting for it, so the lambdas hold copies of the strings and
// nothing of the panel.
void Alliances::AskToKick(const std::string& uid, const std::string& name, const std::string& allianceId,
                          const Callback<>& close) {
    using MemberDeeds::Ask;
    if (!MemberDeeds::CheckBaseLevel()) return;
    const Callback<> kick = [=] { MemberDeeds::Manager().KickMember(uid, name, allianceId); };
    const auto onChecked = [name, kick](bool hasStored) {
        // Built from the end: the question asked last is put together first. With stored resources
        // the player confirms the removal, then the warning, and only then is the command sent.
        // Without them, the first confirmation leads straight to the kick.
        Callback<> then = kick;
        // "This member has resources in the alliance's..."
        if (hasStored) then = [kick] { Ask(Lang::GetString(115462), kick); };
        Ask(Lang::GetString(115041, AsTyped(name)), then);  // "Remove {0} from the alliance?"
    };
    System().TerritoryDataProvider.RequestKickoutMemberCheckIfStorageInTerritory(uid, onChecked);
    close();
}

// Null opens no panel. The overload below relies on this for a uid that yields no member.
void AllianceSystem::ShowAllianceManagerFunView(const Ref<AllianceMemberModel>& member) {
    if (member) OpenAlert<AllianceManagerFunView>()->ShowMember(member);
}

void AllianceSystem::ShowAllianceManagerFunView(const std::string& playerUid) {
    ShowAllianceManagerFunView(MemberCtrl.GetAllianceMemberInfoByUid(playerUid));
}
