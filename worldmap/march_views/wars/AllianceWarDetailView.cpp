/*
 * Shows one rally on a full screen and keeps it current in two ways. A change in the rally
 * controller makes OnRalliesChanged look the rally up again and pass it to ShowRally, which
 * redraws everything; a timer calls Refresh each second for what depends on the clock. Both read
 * mRally, so ShowRally has to run before anything else does. The member rows are rebuilt as a
 * whole whenever the rally, its phase or an unfolded row changes. Button presses go to
 * RallyActions or to the controller, and don't alter the model here.
 */
#include "worldmap/march_views/wars/AllianceWarDetailView.h"

#include "city/items/ItemSystem.h"
#include "city/items/MarchSpeedupAdapter.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroCardInfo.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/march_views/TroopParts.h"
#include "worldmap/march_views/wars/AllianceWarCell.h"
#include "worldmap/march_views/wars/RallyActions.h"
#include "worldmap/march_views/wars/WarSides.h"
#include "worldmap/marches/control/WorldMapMassMarchController.h"

namespace {

using RallyMember = MassMarchTeamMemberModel;

// Fetched anew at each use, so no callback has to hold on to the controller.
WorldMapMassMarchController& Rallies() { return Systems().WorldMap()->MassMarchController(); }

// ---- what a strong rally's leader gives ----

class AssembleInfoViewItem : public UIItem {
public:
    void Binding(const CaptainProbCellModel& bonus) {
        mName->SetText(bonus.Name);
        mValue->SetText(Lang::GetString("102261", bonus.Value));  // "+{0}%"
    }

private:
    void OnBind(Binder& node) override { node("name", mName)("value", mValue); }

    Ref<StyledText> mName, mValue;
};

// It gets its list once, when it is opened. Later changes to the rally don't reach an alert that
// is already up.
class AssembleInfoView : public UIAlertBody {
public:
    void SetData(const std::vector<CaptainProbCellModel>& bonuses) {
        ShowItems<AssembleInfoViewItem>(mBonuses, bonuses);
    }

private:
    void OnBind(Binder& node) override { node("Content/m_content_list", mBonuses); }

    Ref<Node> mBonuses;
};

// ---- a member ----

class AllianceTeamDetailCell : public UIItem {
public:
    // The row doesn't know whether it is folded. A press only tells the view, which keeps that
    // state and rebuilds the rows. Both callbacks must be set before ShowMember, which reads
    // OnSendHome.
    Callback<> OnClickExplanateBtn;
    Callback<> OnSendHome;  // none: the member can't be sent home

    // Has to agree with what ShowMember lays out. Unfolded, with heroes and five known kinds of
    // soldiers: (5 + 1) / 2 = 3 rows, so 140 + 120 + 3 * 96 = 548. Without heroes it is 428.
    static float HeightFor(const RallyMember& member, bool isExpanded) {
        constexpr float foldedHeight = 140, heroesHeight = 120, soldierRowHeight = 96;
        if (!isExpanded) return foldedHeight;
        // Two kinds stand side by side, and an odd one takes a row of its own.
        const size_t soldierRows = (TroopParts::Known(member.Soldiers).size() + 1) / 2;
        return foldedHeight + (TroopParts::SeenCardsOf(member.Heroes).empty() ? 0 : heroesHeight) +
               soldierRowHeight * static_cast<float>(soldierRows);
    }

    void ShowMember(const Ref<RallyMember>& member, bool isExpanded) {
        mMember = member;
        mHead->SetPlayerInfo(member->Uid, member->PicVer);
        mNameText->SetText(AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(member->Abbr, member->Name)));
        mTroopsText->SetText(Format("{0}: {1:N0}", Lang::GetString(Lang::Troops), member->TotalTroops));
        // The button is there only if there is a callback, so its handler can call OnSendHome
        // without a test.
        mSendHomeButton->SetActive(bool(OnSendHome));
        mArrow->SetStyle(isExpanded ? ButtonStyleEnum::IconButtonArrowUp : ButtonStyleEnum::IconButtonMore);
        // mMember is set above, before UpdateTime reads it. The direct call spares the row a
        // second with the times of another member.
        Timer::Every(1, {this, &AllianceTeamDetailCell::UpdateTime}).AddTo(WhileBound());
        UpdateTime();

        // A folded row hands over no member, so no heroes or soldiers are passed for it.
        TroopParts::ShowTroop(*this, mHeroes, mSoldiers, isExpanded ? member.Raw() : nullptr);
    }

private:
    void OnBind(Binder& node) override {
        node("m_moveNode/m_head", mHead)("m_heroNode", mHeroes)("m_soldierNode", mSoldiers);
        node("m_moveNode/Texts/m_nameTxt", mNameText)("m_moveNode/Texts/m_armyNum", mTroopsText);
        node("m_moveNode/Texts/m_progress", mProgress)("m_moveNode/Texts/m_progress/m_proTxt", mProgressText);
        node("m_moveNode/mBtnQianfan", mSendHomeButton, [this] { OnSendHome(); });
        node("m_moveNode/m_arrow", mArrow, [this] { OnClickExplanateBtn(); });
        node("m_moveNode/m_speedBtn", mSpeedUpButton, [this] {
            // The adapter gets a way to look the member up again by its uuid. It captures nothing
            // of the row, which may be bound to another member in the meantime.
            const auto find = [](const std::string& uuid) { return Rallies().GetMember(uuid); };
            Systems().Item()->ShowUseMarchSpeedupToolView(
                SpeedUpUsingGroup::Troop, Make<MarchSpeedupToolViewMassMarchModelAdapter<RallyMember>>(*mMember, find));
        });
    }

    void UpdateTime() {
        // The leader doesn't travel to his own rally, so he counts as arrived whatever his times
        // say. For another member with StartTime 500 and ArrivalTime 800, at 620 there are 180 of
        // 300 seconds left and the speed-up button shows; at 800 he has arrived and it goes.
        const int32_t secondsLeft = mMember->IsLeader ? 0 : mMember->ArrivalTime - TimeHelper::GetWorldTimestampInSec();
        mSpeedUpButton->SetActive(secondsLeft > 0);
        mProgress->SetValue(TroopParts::Progress(secondsLeft, mMember->ArrivalTime - mMember->StartTime));
        // "Assembling {0}"
        mProgressText->SetText(secondsLeft > 0
                                   ? Lang::GetString("115130", TimeHelper::GetHourTimeStringBySeconds(secondsLeft))
                                   : Lang::GetString("115144"));  // "Arrived"
    }

    Ref<RallyMember> mMember;
    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mNameText, mTroopsText, mProgressText;
    Ref<Slider> mProgress;
    Ref<StyledButton> mArrow;
    Ref<Node> mSendHomeButton, mSpeedUpButton, mHeroes, mSoldiers;
};

}  // namespace

// The rally is handed over right after creation, because Refresh and ShowMembers use mRally
// without testing it for null.
void AllianceWarDetailView::Open(const Ref<MassMarchTeamModel>& rally) {
    UIManager::CreateActionBarView<AllianceWarDetailView>(ViewLayer::ActionBarView, /*isFullScreen=*/true)
        ->ShowRally(rally);
}

void AllianceWarDetailView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::Intelligence));
}

void AllianceWarDetailView::OnBind(Binder& node) {
    node("Top/background_attack", mBackgroundAttack)("Top/background_defend", mBackgroundDefend);
    node("Top/upper_node", mBand)("Top/State/mOwnCount", mOwnCount)("Top/State/mOtherCount", mOtherCount);
    node("Top/State/m_clipper", mProgress)("Top/State/m_clipper/m_statusTxt", mStatusText);
    node("Troops/m_armyNum", mTroopsText)("m_infoList", mMembers);
    node("Troops/m_btnTouch", mBonusButton,
         [this] { OpenAlert<AssembleInfoView>()->SetData(mRally->CaptainProb.ModelList); });

    // The handlers below read mRally when pressed and don't capture the rally. After
    // OnRalliesChanged has put a new model in its place, they act on that one.
    node("Bottom", mBottom)("Bottom/mAttackImmediatelyBtn/mAttackCount", mEarlyStartsLeft);
    node("Bottom/m_jieSanBtn", mDismissButton, [this] { RallyActions::Dismiss(*mRally); });
    node("Bottom/mAttackImmediatelyBtn", mStartEarlyButton, [this] { RallyActions::StartEarly(*mRally); });
    // Join alone is given a callback that closes this view; the other actions leave it open.
    node("Bottom/mJoinBtn", mJoinButton, [this] { RallyActions::Join(mRally, {this, [this] { Close(); }}); });
    node("Bottom/m_supportBtn", mSupportButton, [this] { RallyActions::Support(*mRally); });
    node("Bottom/m_goHomeBtn", mGoHomeButton, [this] { RallyActions::Recall(*mRally); });
}

void AllianceWarDetailView::OnInitializeComponent() {
    // The list that comes with the event is ignored: OnRalliesChanged asks the controller for this
    // one rally.
    const auto onChanged = [this](const RefList<MassMarchTeamModel>&) { OnRalliesChanged(); };
    Rallies().TeamChanged.Subscribe({this, onChanged}).AddTo(Disposables());
    Timer::Every(1, {this, &AllianceWarDetailView::Refresh}).AddTo(Disposables());
}

// The id is what stays the same, while the model may be another object after a change. If the
// controller no longer has the id, there is nothing left to show.
void AllianceWarDetailView::OnRalliesChanged() {
    const Ref<MassMarchTeamModel> rally = Rallies().GetTeam(mRally->TeamId);
    if (rally)
        ShowRally(rally);
    else
        Close();
}

// Opened on a rally that already marches, ShowMembers first lists all members, as mIsMarching is
// still false. Refresh then notices the change and builds the rows again with the right filter.
void AllianceWarDetailView::ShowRally(const Ref<MassMarchTeamModel>& rally) {
    mRally = rally;
    mBackgroundAttack->SetActive(rally->MySideIsAttacker());
    mBackgroundDefend->SetActive(!rally->MySideIsAttacker());
    // The leader's bonuses. Rallies at a raindrop have no troops that they could strengthen.
    mBonusButton->SetActive(rally->TargetType != EnumTileType::WEATHER_RAINDROP);
    mBand->SetData(*rally);
    ShowMembers();
    Refresh();
}

// Both tests are needed: the player must have called the rally, and it must be seen from the
// attacking side. It decides who may dismiss it, start it early or send members home.
bool AllianceWarDetailView::IsOwnRally() const {
    return mRally->BattleType == MassMarchTeamModelBattleType::Attack_Team &&
           mRally->AttackUid == WorldMapSpec::GetPlayerOwnUid();
}

// Leaves out the members who came too late. The leader is kept without asking CameTooLate.
RefList<RallyMember> AllianceWarDetailView::MembersThatCount() const {
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    RefList<RallyMember> members = mRally->MembersOfMySide();
    std::erase_if(members, [&](const Ref<RallyMember>& each) {
        return !each->IsLeader && WarSides::CameTooLate(*mRally, *each, now);
    });
    return members;
}

void AllianceWarDetailView::Refresh() {
    const MassMarchTeamModel& rally = *mRally;
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    // The two phases exclude each other, and after the march neither holds. With WaitTime 1300 and
    // MarchTime 1420 it gathers up to and including 1300, marches from 1301 to 1420, and from 1421
    // the status text is empty.
    const bool gathers = rally.WaitTime >= now, marches = !gathers && rally.MarchTime >= now;
    // Nobody has joined, so it is called off.
    if (marches && rally.TargetType == EnumTileType::LargeMonster && rally.Members.size() == 1) return Close();

    // Each phase has its own bar: gathering runs from CreateTime to WaitTime, the march from
    // WaitTime to MarchTime.
    const int32_t start = gathers ? rally.CreateTime : rally.WaitTime, end = gathers ? rally.WaitTime : rally.MarchTime;
    mProgress->SetValue(TroopParts::Progress(end - now, end - start));
    // "Assembling {0}", "Marching {0}"
    mStatusText->SetText(
        end < now ? ""
                  : Lang::GetString(gathers ? "115130" : "115131", TimeHelper::GetHourTimeStringBySeconds(end - now)));
    // exchange stores the new phase and returns the old one, so the rows are rebuilt only when the
    // phase changes and not each second. They must be then, as both the members listed and the
    // send-home buttons depend on mIsMarching.
    if (std::exchange(mIsMarching, marches) != marches) ShowMembers();
    ShowTop(now);
    ShowButtons(now);
}

// The own side's number always goes first. If we defend, those are the defenders, and the troops
// are the reinforcements against their maximum; if we attack, they are the members that count,
// with the troops they bring.
void AllianceWarDetailView::ShowTop(int32_t now) {
    const MassMarchTeamModel& rally = *mRally;
    const int64_t defenders = WarSides::Defenders(rally);
    if (rally.BattleType != MassMarchTeamModelBattleType::Attack_Team) {
        // With no monsters given, the attackers are the members of the rally.
        const int64_t attackers = rally.MonsterCount >= 1 ? rally.MonsterCount : std::ssize(rally.Members);
        return ShowCounts(defenders, attackers, rally.ReinfoceCount, rally.ReinforceMax);
    }
    const RefList<RallyMember> members = MembersThatCount();
    int64_t troops = 0;
    for (const Ref<RallyMember>& member : members) troops += member->TotalTroops;
    if (rally.WaitTime > now) troops = rally.CurrSoldiers;  // as the server counts them
    ShowCounts(std::ssize(members), defenders, troops, rally.MaxSoldiers);
}

void AllianceWarDetailView::ShowCounts(int64_t ownCount, int64_t otherCount, int64_t troops, int64_t maxTroops) {
    mOwnCount->SetText(std::to_string(ownCount));
    mOtherCount->SetText(std::to_string(otherCount));
    mTroopsText->SetText(Format("{0}: {1:N0}/{2:N0}", Lang::GetString(Lang::Troops), troops, maxTroops));
}

// Builds all rows anew. What is unfolded survives that, and a new model too, because mExpanded
// holds uuids and not rows or members.
void AllianceWarDetailView::ShowMembers() {
    RowList rows;
    // While it gathers, latecomers are listed as well; once it marches, only those who count.
    for (const Ref<RallyMember>& member : mIsMarching ? MembersThatCount() : mRally->MembersOfMySide()) {
        const bool isExpanded = mExpanded.contains(member->Uuid);
        // Only the rally's own leader can send someone home, only before the march, and not
        // himself.
        const bool canBeSentHome = IsOwnRally() && !mIsMarching && !member->IsLeader;
        const auto toggle = [this, uuid = member->Uuid] {
            // erase returns 0 if the uuid wasn't there, and only then is it inserted, so each
            // press flips the state. The rows are rebuilt because the height changes with it.
            if (!mExpanded.erase(uuid)) mExpanded.insert(uuid);
            ShowMembers();
        };
        const auto sendHome = [this, uuid = member->Uuid] { Rallies().SendAlRefReturnCommand(uuid, mRally->TeamId); };
        // Captures by value, as the function may run after this loop has moved on to other
        // members.
        rows.Add<AllianceTeamDetailCell>([=, this](AllianceTeamDetailCell& row) {
                row.OnClickExplanateBtn = {this, toggle};
                // Set to null as well, not just left out: a row used before could still have the
                // callback of another member.
                row.OnSendHome = canBeSentHome ? Callback<>(this, sendHome) : nullptr;
                row.ShowMember(member, isExpanded);
            })
            .Height(AllianceTeamDetailCell::HeightFor(*member, isExpanded));
    }
    ShowRows(mMembers, std::move(rows));
}

// Sorts the player into one role: he leads, he can join an ally's attack, or he can help an ally
// who is attacked. If none fits, as when he has already joined an attack of someone else, the
// whole bottom bar is hidden.
void AllianceWarDetailView::ShowButtons(int32_t now) {
    const MassMarchTeamModel& rally = *mRally;
    const std::string self = WorldMapSpec::GetPlayerOwnUid();
    const bool attacks = rally.BattleType == MassMarchTeamModelBattleType::Attack_Team, leads = IsOwnRally();
    const bool takesPart = bool(RallyActions::PlayerIn(rally)), gathers = rally.WaitTime >= now;
    // Help is for third parties: neither the one attacked nor the attacker can send it.
    const bool canHelp = !attacks && self != rally.TargetUid && self != rally.AttackUid;
    const bool canJoin = attacks && !leads && !takesPart;
    const RallyActions::EarlyStart early = leads ? RallyActions::EarlyStartOf(rally, now) : RallyActions::EarlyStart{};

    mBottom->SetActive(leads || canJoin || canHelp);
    mDismissButton->SetActive(leads);
    // Once gathering is over, the button stays in sight but can't be pressed. The same goes for
    // joining below.
    mDismissButton->SetInteractable(gathers);
    mStartEarlyButton->SetActive(early.IsOffered);
    ImageExtension::SetGrayForUI(mStartEarlyButton->GetNode(), early.Count < 1);  // a press then tells him why
    mEarlyStartsLeft->SetDigital(early.Count);
    mJoinButton->SetActive(canJoin);
    mJoinButton->SetInteractable(gathers);
    // Supporting and going home share one condition and differ only in whether he has troops
    // there, so never more than one of them shows.
    mSupportButton->SetActive(canHelp && !takesPart);
    mGoHomeButton->SetActive(canHelp && takesPart);
}
