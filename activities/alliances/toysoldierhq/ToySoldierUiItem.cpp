/*
 * Draws the panels over the battlefield and fills them from the data provider, whose values write
 * straight into the labels and whose signals have the rankings and the list of players drawn
 * again. The panels keep no game data of their own, only whether each side is slid open. In the
 * list, a row's button recalls his own troops or attacks the player shown, once that player may be
 * attacked. Recalling, attacking and leaving each ask for a confirmation before the provider is
 * called.
 */
#include "activities/alliances/toysoldierhq/ToySoldierUiItem.h"

#include "activities/alliances/toysoldierhq/ToySoldierDataProvider.h"
#include "engine/anim/Tween.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

namespace {

// 1234567 becomes "1,234,567", but zero becomes an empty text, so a power or a ranking score of 0
// leaves its label blank. The totals at the top don't use this and do show 0.
std::string Grouped(int64_t number) { return number == 0 ? "" : Format("{0:N0}", number); }

class ToySoldierInfoItem : public UIItem {
public:
    // The occupant is stored first, because IsHimself and ShowAction read it. His own row needs no
    // waiting time and gets its button at once; for the others WaitForAttack decides, each time
    // the end of the waiting time changes. That subscription lasts only as long as this binding,
    // so that a row given to another player no longer follows the one before.
    void Binding(const Ref<ToySoldierInfoModel>& occupant) {
        mOccupant = occupant;
        mName->SetText(AsTyped(occupant->FullName()));
        mPower->SetText(Grouped(occupant->Power));
        if (IsHimself()) return ShowAction();
        occupant->AttackCdTime.Subscribe({this, &ToySoldierInfoItem::WaitForAttack}).AddTo(WhileBound());
    }

private:
    bool IsHimself() const { return mOccupant->Uid == Me().Uid; }

    void OnBind(Binder& node) override {
        // Each row leads to his own point: all in the list stand there.
        node("", [] { ToySoldierDataProvider::ShowPlace(ToySoldiers().GetSelfOccupidLocationId()); });
        node("Content/Name", mName)("Content/Power", mPower);
        node("Button", mButton, &ToySoldierInfoItem::OnClickButton);
        node("Button/Text", mWait);
    }

    // Also called when a countdown runs out, hence it has to enable the button again.
    void ShowAction() {
        mButton->SetStyle(IsHimself() ? ButtonStyleEnum::SmallTextButtonBlue : ButtonStyleEnum::SmallTextButtonRed);
        mButton->SetInteractable(true);
        mButton->SetButtonText(Lang::GetString(IsHimself() ? 108572 : 103600));  // "Recall", "Fight"
    }

    // A player who has just fought can't be attacked for a while.
    void WaitForAttack(int64_t until) {
        // Both are world time in seconds. With an end at 1000 and the clock at 940 the button is
        // locked and counts down from 60; from 1000 on the attack is offered without a countdown.
        if (until <= TimeHelper::GetWorldTimestampInSec()) return ShowAction();
        mButton->SetInteractable(false);
        mWait->Write = [](int32_t seconds) { return std::to_string(seconds); };
        mWait->Until(until, {this, &ToySoldierInfoItem::ShowAction});
    }

    void OnClickButton() {
        if (IsHimself())  // "Call your troops home from here?"
            return void(
                UIManager::CreateConfirmAlert(Lang::GetString("toy_soldier_hq26"), [] { ToySoldiers().Return(); }));
        // Takes a copy of the uid, since the row may show another player by the time he confirms:
        // the attack must go to the one he tapped.
        const auto attack = [uid = mOccupant->Uid] { ToySoldiers().Fight(uid); };
        UIManager::CreateConfirmAlert(Lang::GetString("toy_soldier_hq6"), attack);  // "Attack this player?"
    }

    Ref<ToySoldierInfoModel> mOccupant;
    Ref<StyledText> mName, mPower;
    Ref<StyledButton> mButton;
    Ref<CountdownLabel> mWait;
};

}  // namespace

bool ToySoldierUiItem::VisibleCondition() const { return User().IsToySoldierHq(); }

void ToySoldierUiItem::OnBind(Binder& node) {
    node("Top/Exit", mExitButton, &ToySoldierUiItem::Exit)("Top/CountDown", mTimeLeft);
    node("Top/Info/Self/SelfText", mSelfTitle)("Top/Info/Self/SelfScore", mSelfScore);
    node("Top/Info/Group/GroupText", mMemberTitle)("Top/Info/Group/GroupNumber", mMemberCount);
    node("Top/Info/Points/PointsNumber", mAllianceScore);
    node("Left", mLeft.Root)("Left/Panel/TableView", mOccupants);
    node("Left/LeftArrow", mLeft.Arrow, [this] { mLeft.Slide(); });
    node("Right", mRight.Root)("Right/RightArrow", mRight.Arrow, [this] { mRight.Slide(); });
    for (int i = 0; i < std::ssize(mRankCells); ++i) {
        RankCell& cell = mRankCells[i];
        // The nodes are numbered from 1, the array from 0: mRankCells[0] belongs to RankCell1.
        const std::string path = Format("Right/Panel/RankCell{0}", i + 1);
        node(path + "/Content", cell.Content)(path + "/Content/RankName", cell.RankName);
        node(path + "/Content/RankScore", cell.RankScore)(path + "/NoRank", cell.NoRank);
    }
}

void ToySoldierUiItem::OnInitializeComponent() {
    ToySoldierDataProvider& field = ToySoldiers();
    // Distances on the x axis: the left panel leaves to the left, hence the minus, and the right
    // one to the right. They must be set before the first Slide, as with 0 a panel would stay
    // where it is.
    mLeft.Away = -250;
    mRight.Away = 200;
    mTimeLeft->Pattern = Lang::GetString("countdown_text") + "\n{0}";
    mSelfTitle->SetText(Lang::Labelled(Lang::GetString(162388)));    // "You"
    mMemberTitle->SetText(Lang::Labelled(Lang::GetString(115027)));  // "Members"
    const auto show = [](const Ref<StyledText>& label) {
        // The inner function holds a Ref of its own, because the parameter is gone once show has
        // returned.
        return [label](int32_t number) { label->SetText(Format("{0:N0}", number)); };
    };
    field.SelfScore.Subscribe({this, show(mSelfScore)}).AddTo(Disposables());
    field.AllianceMemberNum.Subscribe({this, show(mMemberCount)}).AddTo(Disposables());
    field.AllianceScore.Subscribe({this, show(mAllianceScore)}).AddTo(Disposables());
    field.Changed.Subscribe({this, &ToySoldierUiItem::ShowScores}).AddTo(Disposables());
    field.OccupantsChanged.Subscribe({this, &ToySoldierUiItem::ShowOccupants}).AddTo(Disposables());
    // Fills the list whenever its visibility is reported, so that it doesn't come back with the
    // players of an earlier point.
    const auto showList = [this](bool isShown) {
        mLeft.Root->SetActive(isShown);
        ShowOccupants();
    };
    field.ToySoldierHqNodeVisible.Subscribe({this, showList}).AddTo(Disposables());
    // Fills the time and the rankings for the first time, without waiting for the next Changed.
    ShowScores();
}

// The state is turned over first, and arrow and target are taken from the new one. Closing the
// left panel moves it to -250 and mirrors its arrow; the next tap brings both back, to 0 and to a
// scale of 1.
void ToySoldierUiItem::SidePanel::Slide() {
    constexpr double seconds = 0.1;
    IsOpen = !IsOpen;
    Arrow->SetLocalScale({IsOpen ? 1.0f : -1.0f, 1, 1});  // it points to where the panel will go
    Tween::MoveAnchoredAxis(Root, 0, IsOpen ? 0 : Away, seconds);
}

void ToySoldierUiItem::ShowScores() {
    const ToySoldierDataProvider& field = ToySoldiers();
    mTimeLeft->Until(field.EndTime);
    mExitButton->SetInteractable(true);  // these panels may still be those of his last visit, from which he has left
    // Goes over the cells and not over the models: with two ranked players the third cell shows
    // its "no rank" text, and models beyond the third are left out.
    for (size_t i = 0; i < std::size(mRankCells); ++i) {
        const RankCell& cell = mRankCells[i];
        const bool isTaken = i < field.RankModels.size();
        cell.Content->SetActive(isTaken);
        cell.NoRank->SetActive(!isTaken);
        if (!isTaken) continue;
        cell.RankName->SetText(AsTyped(field.RankModels[i]->FullName()));
        cell.RankScore->SetText(Grouped(field.RankModels[i]->Socre));
    }
}

void ToySoldierUiItem::ShowOccupants() {
    ShowRows<ToySoldierInfoItem>(mOccupants, ToySoldiers().GetSelfInfoModelListNoAllianceMember());
}

void ToySoldierUiItem::Exit() {
    const auto leave = [this] {
        // Locked while the crossing is under way, so that a second tap can't ask for it again. The
        // callback unlocks it, and so does the next ShowScores.
        mExitButton->SetInteractable(false);
        ToySoldierDataProvider::CrossBattlefield({this, [this] { mExitButton->SetInteractable(true); }});
    };
    // "Leave the battlefield? Your city goes home."
    UIManager::CreateConfirmAlert(Lang::GetString("toy_soldier_hq25"), {this, leave});
}
