/*
 * Lists the marches on their way to the player, with a panel for the turkey event and a button
 * that turns off the current warnings. The rows are built again when the number of marches
 * changes, and between those times each ticking row updates its own bars every second. The event's
 * panel has a timer of its own and asks the server for news when a wave is due. The button follows
 * the controller's narrower collection of marches that still warn.
 */
#include "worldmap/march_views/watchtower/WatchtowerView.h"

#include "activities/alliances/turkey/TurkeyComingActivity.h"
#include "alliance/core/AllianceSystem.h"
#include "city/operations/BuildOperationSystem.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/march_views/TroopParts.h"
#include "worldmap/march_views/watchtower/ArrivalTexts.h"
#include "worldmap/march_views/watchtower/WorldMapEnemyController.h"
#include "worldmap/marches/TargetHeadUtils.h"

namespace {

BuildOperationWatchtowerHandler& Watchtower() { return Systems().BuildOperation()->WatchtowerHandler; }
WorldMapEnemyController& Incoming() { return Systems().WorldMap()->EnemyController(); }

// A line of a row: what the march does, and its progress.
class EnemyInfoBar : public UIItem {
public:
    Ref<StyledText> Title;

    void ShowProgress(float value, const std::string& text) {
        mBar->SetValue(value);
        mText->SetText(text);
    }

private:
    void OnBind(Binder& node) override { node("Title", Title)("Bar", mBar)("Bar/Text", mText); }

    Ref<Slider> mBar;
    Ref<StyledText> mText;
};

class EnemyInfoCell : public UIItem {
public:
    void Binding(const EnemyInfoCellData& data) {
        // Kept because the timer and the button use the row after this call has returned.
        mRow = data;
        const bool isRally = Method() == EnumMarchMethodType::MethodRally;
        const bool isWave = Method() == EnumMarchMethodType::MethodTurkeyComing;
        if (isWave)
            mPlayerHead->SetOverrideSprite(TargetHeadUtils::GetTargetHeadSpriteByName(data.Pic));
        else
            mPlayerHead->SetPlayerInfo(data.Model->Uid, data.Model->PicVer);
        mNameText->SetText(AsTyped(data.Name));
        // Only a rally has this second bar: it first gathers and then marches, while the others
        // are already under way.
        mGathering->SetActive(isRally);
        mGathering->Title->SetText(data.TitleLabel0);
        mMarching->Title->SetActive(!isWave);
        mMarching->Title->SetText(isRally ? data.TitleLabel1 : data.TimeLabel);
        mMarching->Title->SetColorOverride(WarnIf(data.IsWarning));
        // Without ticking the bar stays empty beside a fixed text, and no timer is started.
        if (!data.IsTicking) return mMarching->ShowProgress(0, data.ProgressBarStr);
        // Bound to the current row, not to the life of the cell, so that a cell which gets another
        // row doesn't keep the old timer. The call below fills the bars before the first tick.
        Timer::Every(1, {this, &EnemyInfoCell::ShowProgress}).AddTo(WhileBound());
        ShowProgress();
    }

private:
    void OnBind(Binder& node) override {
        node("player_head", mPlayerHead)("Texts/m_nameLabel", mNameText);
        node("Texts/Gathering", mGathering)("Texts/Marching", mMarching);
        node("m_watchBtn", [this] { Watchtower().ShowEnemyDetailInfo(mRow); });
    }

    EnumMarchMethodType Method() const { return static_cast<EnumMarchMethodType>(mRow.Model->Type); }

    void ShowProgress() {
        const EnemyModel& enemy = *mRow.Model;
        const int32_t marchSeconds = static_cast<int32_t>(enemy.MarchTime / 1000);
        // Held at 0, since a march can stay in the list for a moment after its arrival.
        const int32_t secondsLeft = std::max(ArrivalTexts::SecondsLeft(enemy), 0);
        const float marched = TroopParts::Progress(secondsLeft, marchSeconds);
        // "Heading for the stronghold", without a countdown. Live servers may send such marches.
        if (Method() == EnumMarchMethodType::MethodHighLand)
            return mMarching->ShowProgress(marched, Lang::GetString("highland_report1"));
        if (Method() != EnumMarchMethodType::MethodRally)
            return mMarching->ShowProgress(marched, ArrivalTexts::Countdown(enemy, Method()));

        // The time left includes the whole march, so what exceeds the march is the wait before
        // departure. For a rally created at second 1000 that arrives at 1900 after a march of 300,
        // the gathering lasts 600 seconds. At second 1400 there are 500 left: 200 until departure,
        // out of those 600.
        const int32_t untilDeparture = std::max(secondsLeft - marchSeconds, 0);
        mGathering->ShowProgress(
            TroopParts::Progress(untilDeparture, enemy.ArrivalTime / 1000 - marchSeconds - enemy.CreateTime),
            TimeHelper::GetFullTimeStringBySeconds(untilDeparture));
        // Until departure the time stands still at the length of the march, 300 in the example
        // above, and only then runs down.
        mMarching->ShowProgress(marched, TimeHelper::GetFullTimeStringBySeconds(std::min(secondsLeft, marchSeconds)));
    }

    Ref<UIPlayerHead> mPlayerHead;
    Ref<StyledText> mNameText;
    Ref<EnemyInfoBar> mGathering, mMarching;
    EnemyInfoCellData mRow;
};

}  // namespace

void WatchtowerView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::Intelligence));
}

void WatchtowerView::OnBind(Binder& node) {
    node("view_content", mContent)("view_content/m_infolist", mEnemies)("m_msgLabel", mNobodyComesText);
    node("view_content/mNodeTurkey", mTurkeyPanel);
    node("view_content/mNodeTurkey/mLabelWave", mWaveText);
    node("view_content/mNodeTurkey/mLabelCountDown", mWaveCountdown);
    node("view_content/mNodeTurkey/Aid/mBtnAid", [] {
        // Without an alliance the button does nothing.
        if (const Ptr<AllianceModel> alliance = Systems().WorldMap()->DataRef().CurrentPlayerAllianceModel())
            Systems().Alliance()->ShowAllianceMemberListView(alliance->UId);
    });
    node("m_bottomNode", mBottom);
    node("m_bottomNode/m_ignoreBtn", mIgnoreButton, [] {
        // "Turn off the warning for all marches that are on their way now?"
        UIManager::CreateConfirmAlert(Lang::GetString("139502"), {&Incoming(), &WorldMapEnemyController::IgnoreAll});
    });
}

void WatchtowerView::OnInitializeComponent() {
    const auto showWhetherIgnorable = [this] {
        mIgnoreButton->SetInteractable(Incoming().EnemieyWithAlert.Count() > 0);
    };
    // An update of a known march leaves the count as it is and doesn't rebuild the rows; those
    // that tick read their times from the model each second.
    Incoming().Enemies.ObserveCountChanged().Subscribe({this, [this] { ShowEnemies(); }}).AddTo(Disposables());
    Incoming().EnemieyWithAlert.ObserveCountChanged().Subscribe({this, showWhetherIgnorable}).AddTo(Disposables());
    // The subscriptions report later changes, so the present state is shown by hand here and in
    // the next line.
    ShowEnemies();
    showWhetherIgnorable();
    // Waits for the next frame, so that a question opens above this view.
    Timer::After(0, {this, &WatchtowerView::ShowTurkeys}).AddTo(Disposables());
    // Has its own field, apart from the other disposables, so that ShowTurkeys can stop it while
    // the view stays open.
    mTurkeyTimer = Timer::Every(1, {this, &WatchtowerView::ShowTurkeys});
}

void WatchtowerView::ShowEnemies() {
    constexpr float oneBar = 140, twoBars = 212;
    RowList rows;
    // The height goes by the gathering text, but the cell shows its gathering bar by the march's
    // method. The two must agree: a rally needs that text and other marches must have none.
    for (const EnemyInfoCellData& row : Watchtower().GetEnemyInfoCellDataList())
        rows.Add<EnemyInfoCell>(row).Height(row.TitleLabel0.empty() ? oneBar : twoBars);
    mContent->SetActive(rows.Count() > 0);
    mBottom->SetActive(rows.Count() > 0);
    mNobodyComesText->SetActive(rows.Count() == 0);
    ShowRows(mEnemies, std::move(rows));
}

void WatchtowerView::ShowTurkeys() {
    const TurkeyComingAttackData wave = Watchtower().GetTurkeyComingActivityData();
    if (wave.IsStarted && !Systems().WorldMap()->DataRef().IsSelfInAlliance()) {
        // Stopped before the message opens, otherwise it would open again each second.
        mTurkeyTimer.Dispose();
        UIManager::CreateConfirmAlert(Lang::GetString("turkeycoming_alliance_tips"));
        return;
    }
    mTurkeyPanel->SetActive(wave.IsStarted);
    if (!wave.IsStarted) return;
    mWaveText->SetText(wave.TurkeyName);
    // Stores the new time and goes on only if it differs from the old one, so the countdown isn't
    // restarted on each tick. The first value passes even if it is 0, because the field starts at
    // -1.
    if (std::exchange(mAttackTime, wave.AttackTime) == wave.AttackTime) return;
    mWaveCountdown->Write = &TimeHelper::GetHourTimeStringBySeconds;
    if (wave.WasLast) return mWaveCountdown->Until(0);
    // A time of 0 is answered with a request to the server. On the next tick 0 equals the stored
    // 0, so the request isn't repeated each second.
    if (wave.AttackTime == 0) TurkeyComing::SendInfoCommand();
    mWaveCountdown->AskAt(wave.AttackTime, [] { TurkeyComing::SendInfoCommand(); });
}
