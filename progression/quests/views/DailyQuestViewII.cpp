/*
 * Shows the day's quests as a list and the day's boxes along a road on which a soldier marks the
 * points. ShowView redraws all of it, on each change of the daily data and of the main building's
 * level. New data is requested through the countdowns, for the end of the day and for the return
 * of a single quest, and once at the start if the day has already ended.
 */
#include "progression/quests/views/DailyQuestViewII.h"

#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "city/buildings/BuildingDataProvider.h"
#include "config/general/PresentationTables.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/views/DailyQuestAlerts.h"
#include "progression/quests/views/DailyQuestRoad.h"
#include "progression/quests/views/DailyQuestViewIIRewardItem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/BarFill.h"
#include "ui/effects/ImageExtension.h"

namespace {

DailyQuestViewIIRewardItemAdapter AdapterOfDailyBox(const Ref<DailyQuestBoxModel>& box, size_t index) {
    // Holds the box itself and reads its state at the click, so an opened box gives a short notice
    // and the others open their window.
    const auto onClick = [box] {
        if (box->State == BoxQuestState::BOX_QUEST_GET_REWARD) return ToastOf(133192);  // "You have opened this box..."
        ShowDailyBox(box->RewardId);
    };
    // The picture depends on the place of the box, from 0, and on its state plus one. The third
    // box in the state with value 0 uses icon_daily_quest_box_2_1.
    return {std::to_string(box->RewardPoint),
            Format("icon_daily_quest_box_{0}_{1}", index, static_cast<int32_t>(box->State) + 1),
            box->State == BoxQuestState::BOX_QUEST_COMPLETE, onClick};
}

class DailyQuestViewCell : public UIItem {
public:
    void Binding(const Ref<DailyQuestModel>& quest) {
        mQuest = quest;
        mTitle->SetText(Lang::GetString(quest->Config->Name));
        mGain->SetText(Format("+{0}", quest->Point));
        mShare->SetText(Format("{0:0%}", BarFill::Share(quest->CurrentNum, quest->TargetNum)));
        mIcon->SetHotImageId(std::string(quest->Config->Icon));
        mLock->SetActive(quest->IsLocked());
        // The lock goes before the mark: a locked quest doesn't show as done, though both cases
        // are gray.
        mDone->SetActive(!quest->IsLocked() && quest->HasComplete);
        ImageExtension::SetGrayForUI(mBackground, quest->IsLocked() || quest->HasComplete);
        ImageExtension::SetGrayForUI(mIcon, quest->IsLocked() || quest->HasComplete);
        // A time that has come or passed needs no countdown, so the card is shown at once and no
        // request is set up.
        if (quest->RefreshTime <= TimeHelper::GetWorldTimestampInSec()) return ShowRest(0);
        mTimeLeft->AskAt(quest->RefreshTime, {&Daily(), &DailyQuestDataController::SendDailyQuestGetCommand});
    }

private:
    void OnBind(Binder& node) override {
        node("m_ownNode", mCard);
        node("m_ownNode/mSprBG", mBackground);
        node("m_ownNode/m_titleTTF", mTitle);
        node("m_ownNode/m_icon", mIcon);
        node("m_ownNode/m_levelTTF", mGain);
        node("m_ownNode/m_numTTF", mShare);
        node("m_ownNode/m_lockNode", mLock);
        node("m_ownNode/m_completeNode", mDone);
        node("mTimeNode", mTimePart);
        node("mTimeNode/mTimeLabel", mTimeLeft);
    }

    void OnInitializeComponent() override {
        AddButton(Root(), {this, &DailyQuestViewCell::OnClickQuest});
        mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
        // Each tick passes the seconds left to ShowRest, so the same method switches the parts
        // during the countdown and at its end.
        mTimeLeft->OnTick = {this, &DailyQuestViewCell::ShowRest};
    }

    // The countdown covers the quest. At its end the quest is there at once, as the server's reply may be lost.
    void ShowRest(int32_t secondsLeft) {
        // Exactly one of the two parts is visible: at 1 second the countdown, at 0 or below the
        // card.
        mTimePart->SetActive(secondsLeft > 0);
        mCard->SetActive(secondsLeft <= 0);
    }

    void OnClickQuest() {
        // A finished quest ignores the tap, even if it is locked as well.
        if (mQuest->HasComplete) return;
        // "This quest opens at Command Centre level {0}."
        if (mQuest->IsLocked()) return GameHelpSpec::ShowHelpTips(Lang::GetString(133108, mQuest->Config->Accept1));
        ShowDailyQuest(mQuest->Id);
    }

    Ref<Node> mCard, mLock, mDone, mTimePart;
    Ref<AdvancedImage> mBackground;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mTitle, mGain, mShare;
    Ref<CountdownLabel> mTimeLeft;
    Ref<DailyQuestModel> mQuest;
};

}  // namespace

void DailyQuestViewII::OnBind(Binder& node) {
    node("TopNode/CCSprite", mBoard);
    node("TopNode/mNodeStart", mRoadStart);
    // PlaceOf reads seats up to index 5 and bends up to index 2, so these counts have to agree
    // with its tables.
    node("TopNode/RewardNode{0}", mSeats, DailyQuestRoad::SeatCount);
    node("TopNode/mNodeStop{0}", mBends, DailyQuestRoad::BendCount);
    node("TopNode/mSprPlayer", mSoldier);
    node("TopNode/m_numLabel", mTotal);
    node("m_titleTTF0", mRenewal);
    node("m_listContainer", mList);
}

void DailyQuestViewII::OnInitializeComponent() {
    mBoard->SetHotImageId(std::string(Icon_CnConfig::GetSpriteName("bg_daily_quest_chess")));
    mRenewal->Pattern = Lang::GetString(Lang::RenewsIn);
    mRenewal->Write = &TimeSpec::SecondsToTimeString;
    const auto show = [this] { ShowView(); };
    Daily().DataChangeObservable.Subscribe({this, show}).AddTo(Disposables());
    // A higher level of the main building opens quests.
    City().BaseLevel.ObserveChange().Subscribe({this, show}).AddTo(Disposables());
    // The subscription above is already in place when this request goes out, so the change it
    // brings is not missed.
    if (Daily().DayEnd <= TimeHelper::GetWorldTimestampInSec()) Daily().SendDailyQuestGetCommand();
}

void DailyQuestViewII::ShowView() {
    // Set again at every showing, because new data can bring a new end of the day.
    mRenewal->AskAt(Daily().DayEnd, {&Daily(), &DailyQuestDataController::SendDailyQuestGetCommand});
    ShowBoxes();
    PlaceSoldier();
    ShowRows<DailyQuestViewCell>(mList, Daily().GetSortedDailyQeusts());
}

void DailyQuestViewII::ShowBoxes() {
    const RefList<DailyQuestBoxModel>& boxes = Daily().AllDailyQuestBoxModels;
    // Empties all seats first. Otherwise each redraw would put another box on top of the old one,
    // and a change from six boxes to five would leave one on the third seat.
    for (const Ref<Node>& seat : mSeats) RemoveSubitemsFromNode(seat);
    // Boxes beyond the sixth have no seat and are left out.
    for (size_t i = 0; i < std::min(boxes.size(), mSeats.size()); ++i)
        AddSubitemToNode<DailyQuestViewIIRewardItem>(mSeats[DailyQuestRoad::SeatOf(i, boxes.size())])
            ->ShowView(AdapterOfDailyBox(boxes[i], i));
    mTotal->SetText(Lang::GetString(138012, Daily().ActivePoints));  // "Points: {0}"
}

void DailyQuestViewII::PlaceSoldier() {
    // Start, seats, bends and soldier are all children of TopNode, so their local positions can be
    // mixed. Moving one of them under another parent would put the soldier in the wrong place.
    DailyQuestRoad road{mRoadStart->LocalPosition()};
    for (const Ref<Node>& seat : mSeats) road.Seats.push_back(seat->LocalPosition());
    for (const Ref<Node>& bend : mBends) road.Bends.push_back(bend->LocalPosition());
    std::vector<int32_t> points;
    for (const Ref<DailyQuestBoxModel>& box : Daily().AllDailyQuestBoxModels) points.push_back(box->RewardPoint);
    // With fewer than five boxes there is no place, and the soldier stays where he is.
    if (const auto place = road.PlaceOf(Daily().ActivePoints, points)) mSoldier->SetLocalPosition(*place);
}
