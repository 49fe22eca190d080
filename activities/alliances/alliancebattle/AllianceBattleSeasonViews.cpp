/*
 * Draws the season, the members who fight and the result of a battle. The first two are filled by
 * Refresh from the info model, whenever a new one arrives; the season view turns the rewards into
 * marks on a bar and pairs every match of the season with his alliance's own record of it. The
 * members' view also has the alliance's member list loaded when it is made, and drops it when it
 * is destroyed. The result window needs no model: a push opens it, and its button can lead the
 * city home.
 */
#include "activities/alliances/alliancebattle/AllianceBattleSeasonViews.h"

#include "activities/alliances/alliancebattle/AllianceBattleActivity.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/common/rewards/RewardBar.h"
#include "alliance/core/AllianceMemberCtrl.h"
#include "alliance/core/AllianceModel.h"
#include "alliance/core/AllianceSystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/controls/ResultPicture.h"
#include "ui/richtext/AsTyped.h"

namespace AllianceBattles {

namespace {

// A row of the season's list. Its four result marks exclude each other, as each is compared with
// the same value.
class AllianceBattleSeasonCell2 : public UIItem {
public:
    // `own` is none when his alliance didn't take part, which counts as a defeat.
    void Binding(const AllianceBattleSeasonMatchModel& match, const Ref<AllianceBattleSeasonMatchModel>& own) {
        using enum AllianceBattleSeasonMatchModel::Result;
        // Used only without an own record: a match that is over then shows as a defeat, one still
        // to come as not yet fought. With an own record, its R decides, whatever match.Over says.
        const int32_t missed = match.Over ? Defeat : NotYet;
        const int32_t result = own ? own->R : missed;
        mVictory->SetActive(result == Victory);
        mDefeat->SetActive(result == Defeat);
        mNotYet->SetActive(result == NotYet);
        mTie->SetActive(result == Tie);
        // Ids start from 0, so match 0 is shown as battle 1.
        mNumber->SetText(Lang::GetString("guildbattle_23", match.Id + 1));  // "Battle {0}"
        // The opponent stays hidden until the match is over or has a result. If his alliance has a
        // record with R still NotYet and the match isn't over, the row shows "-" and no flag.
        const bool isDecided = match.Over || result != NotYet;
        const Ref<AllianceBattleSeasonMatchModel> fought = isDecided ? own : nullptr;
        mOpponent->SetText(fought ? OpponentIn(*fought) : NoOpponentIn(match));
        const bool hasIcon = fought && !fought->Icon.empty();
        mAllianceIcon->SetActive(hasIcon);
        if (hasIcon)
            mAllianceIcon->SetSprite(SpriteCollectionManager::GetSprite(AllianceModel::GetAllianceIcon(fought->Icon)));
    }

private:
    static std::string OpponentIn(const AllianceBattleSeasonMatchModel& fought) {
        if (fought.An.empty()) return Lang::GetString("guildbattle_62");  // "No opponent"
        return Format("#{0} {1}", fought.Sid, AsTyped(fought.An));
    }
    static std::string NoOpponentIn(const AllianceBattleSeasonMatchModel& match) {
        // A finished match gets here only when there is no own record, which is why the text can
        // say that the alliance didn't sign up.
        return match.Over ? Lang::GetString("guildbattle_29") : "-";  // "Your alliance has not signed up."
    }

    void OnBind(Binder& node) override {
        node("Result/mImage1", mVictory)("Result/mImage2", mDefeat)("Result/mImage3", mNotYet);
        node("Result/mTextTie", mTie)("mTextId", mNumber)("mTextName", mOpponent);
        node("AllianceIconImage", mAllianceIcon);
    }

    Ref<Node> mVictory, mDefeat, mNotYet, mTie;
    Ref<StyledText> mNumber, mOpponent;
    Ref<AdvancedImage> mAllianceIcon;
};

class AllianceBattleDetailCell : public UIItem {
public:
    void Binding(const Ref<AllianceBattleMemberInfoModel>& member) {
        mModel = member;
        mPlayerHead->SetPlayerInfo(member->Uid, member->PicVer);
        mName->SetText(AsTyped(member->Name));
        mPower->SetText(Format("{0:N0}", member->P));
    }

private:
    void OnBind(Binder& node) override {
        // The handler is set once but reads mModel at the press, so it opens the member bound
        // last.
        node("", [this] { Systems().Alliance()->ShowAllianceManagerFunView(mModel->Uid); });
        node("PlayerHead", mPlayerHead)("Texts/mLblName", mName)("Texts/mLblPower", mPower);
    }

    Ref<AllianceBattleMemberInfoModel> mModel;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mName, mPower;
};

// The season's rewards, each at the victories that it needs.
std::vector<RewardBarMark> SeasonMarks(const AllianceBattleInfoModel& model) {
    constexpr size_t boxes = 4;
    std::vector<RewardBarMark> marks;
    for (const auto& [victories, rewards] : model.SeasonReward) {
        // The callback holds a copy of the rewards, so it still works after a later reply has
        // replaced the model.
        const Callback<> showRewards = [rewards] {
            ActivityCommonRewardView::Open(Lang::GetString(Lang::Rewards), "", EnumActivityRewardViewSize::Small,
                                           rewards);
        };
        marks.push_back({.Goal = victories,
                         .Icon = Format("alliancebattle_season_box{0}", std::min(marks.size() + 1, boxes)),
                         .IsClaimed = model.Wins() >= victories,  // the rewards come by themselves
                         .OnClick = showRewards});
    }
    // The last stage is taken as the highest, so this relies on the server sending them in rising
    // order. The places are set in a second pass because this goal is known only after all stages
    // are read: goals of 2, 5 and 10 stand at 0.2, 0.5 and 1.
    const int64_t maxVictories = marks.empty() ? 0 : marks.back().Goal;
    for (RewardBarMark& mark : marks)
        if (maxVictories > 0) mark.At = static_cast<double>(mark.Goal) / static_cast<double>(maxVictories);
    return marks;
}

}  // namespace

// ---- the season ----

void AllianceBattleSeasonView::OnBind(Binder& node) { node("mProgress", mProgress)("mMatches", mMatches); }

void AllianceBattleSeasonView::Refresh(const AllianceBattleInfoModel& model) {
    const std::vector<RewardBarMark> marks = SeasonMarks(model);
    // The same last goal scales the fill and the marks, so the two agree: with a last goal of 10,
    // five wins are measured against 10, and the mark for 5 stands halfway.
    const double maxVictories = marks.empty() ? 0 : static_cast<double>(marks.back().Goal);
    mProgress->ShowMarks(model.Wins(), marks, BarFill::Share(model.Wins(), maxVictories));
    // The rows come from all matches of the season, so those that his alliance missed are listed
    // too. The binder keeps its own copy of the alliance's records and doesn't depend on the model
    // passed in.
    ShowRows<AllianceBattleSeasonCell2>(
        mMatches, model.SeasonMatchsConfig.Values(),
        [own = model.SeasonMatchsSignin](AllianceBattleSeasonCell2& cell, const auto& match) {
            cell.Binding(*match, own.Get(match->Id));
        });
}

// ---- who takes part ----

void AllianceBattleDetailView::OnBind(Binder& node) {
    node("mLblContent", mSlot)("mLblContent2", mEmptyHint)("mTableView", mMembers);
}

void AllianceBattleDetailView::OnInitializeComponent() {
    const bool isMember = Me().IsInAlliance();
    // Hidden until Refresh knows whether anyone is signed up; before that the text could be
    // untrue.
    mEmptyHint->SetActive(false);
    // "Your alliance has not signed up.", "Join an alliance first."
    mEmptyHint->SetText(Lang::GetString(isMember ? "guildbattle_29" : "guildbattle_38"));
    if (isMember)  // a press on a row opens the member's window, which needs the saved list
        Systems().Alliance()->MemberCtrl.RequestAllMemberList(AllianceMemberCtrl::GetOwnAllianceID(), nullptr,
                                                              /*save=*/true);
}

void AllianceBattleDetailView::OnDestroy() {
    UIItem::OnDestroy();
    // Forgets the saved list: other pages that need one ask for it when they open.
    if (Ptr<AllianceSystem> alliance = Systems().Alliance()) alliance->MemberCtrl.ResetData();
}

void AllianceBattleDetailView::Refresh(const AllianceBattleInfoModel& model) {
    const Ptr<AllianceBattlePeriodModel> slot = model.Period(model.RId);
    // There is no slot while his alliance hasn't chosen one, or when its id isn't among the slots
    // sent; the heading is then hidden.
    mSlot->SetActive(bool(slot));
    if (slot)
        mSlot->SetText(Format("{0}: <color=#00ff00>{1}</color>\n{2}",
                              Lang::GetString("guildbattle_17"),                   // "Your battle"
                              slot->Times(), Lang::GetString("guildbattle_18")));  // "Members who fight"
    // Only shows or hides the hint: its words were chosen when the view was made.
    mEmptyHint->SetActive(model.Ps.empty());
    ShowRows<AllianceBattleDetailCell>(mMembers, model.Ps);
}

// ---- the result of a battle ----

void AllianceBattleResultView::Open(bool success) {
    const auto view = OpenAlert<AllianceBattleResultView>();
    // A press beside the window would close it without the way home that its button offers.
    view->Alert()->SetClickBGClose(false);
    // OnBind sets mResult, so the picture can be chosen only after the window has been opened.
    view->mResult->SetHotImageId(ResultPicture(success));
}

void AllianceBattleResultView::OnBind(Binder& node) {
    node("mSprVictory", mResult);
    node("Bottom/mBtnReward", [this] {
        CloseAlert();
        // Home: the battle is over. Who is at home already would be taken back there.
        if (User().IsAllianceArena()) AllianceBattleActivity::CrossBattlefield();
    });
}

}  // namespace AllianceBattles
