/*
 * Shows two lists that are fetched when their views open: the battle reports on a screen of their
 * own and the random events in an alert. Both views send a request and fill their table from the
 * stage provider once the callback runs, with a text in place of an empty list. The cells are
 * private to this code and copy one model into their labels, and the report cell reuses the map's
 * item for the picture of the place.
 */
#include "activities/games/toyadventure/ToyAdventureReportView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/toyadventure/ActivityToyAdventure.h"
#include "activities/games/toyadventure/ToyAdventureMonsterView.h"
#include "activities/games/toyadventure/ToyAdventureSoliderViews.h"
#include "activities/games/toyadventure/ToyAdventureStageViews.h"
#include "ui/ViewParts.h"

namespace ToyAdventure {

// ---- reports ----

namespace {

class ToyAdventureBattleReportCell : public UIItem {
public:
    // Fills the row from one report. Labels and marks are set in both cases of a condition, so a
    // row that showed another report before keeps nothing of it.
    void Binding(const Ref<ToyAdventureBattleReportModel>& report) {
        // The report holds only the id of the cell. If the config has no row for it, the picture
        // is hidden and the name left blank, but the rest of the report is still shown.
        const auto row = Toy_Adventure_MapConfig::GetDataById(report->Id);
        mVictoryMark->SetActive(report->IsVictory());
        mResult->SetText(Lang::GetString(report->IsVictory() ? 105117 : 105118));  // "Victory", "Defeat"
        mFightTime->SetText(TimeHelper::GetLocalTimeHHMMSSString(report->CreateTime));
        mItem->SetActive(row != nullptr);
        if (row) mItem->InitConfig(*row);
        mCellName->SetText(row ? CellTitle(*row) : "");
        mLevel->SetText(Lang::GetString("toyadventure99", report->Level));  // "Stage level {0}"
        // The blood is a percentage, while the bar runs from 0 to 1: 37.5 sets the bar to 0.375
        // and the text to 37.5%.
        mBloodBar->SetValue(report->MonsterBlood / 100.0);
        mBloodText->SetText(Format("{0:N1}%", report->MonsterBlood));
        mDefence->SetText(
            Lang::GetString("toyadventure_defenders", SoliderTypeName(report->MonsterType), report->MonsterRemain));
        // The place of a label is the soldier type, so the labels must be bound in the order of
        // the enumeration.
        for (int32_t type = 0; type < std::ssize(mSurvivors); ++type)
            mSurvivors[type]->SetText(
                Lang::GetString("toyadventure_survivors", SoliderTypeName(EnumToyAdventureSoliderType{type}),
                                ValueOf(report->SoliderSurvival, type), ValueOf(report->SoliderWounded, type)));
        // These are keys of the report's Buff map and not positions. A bonus that the report
        // doesn't contain is shown as 0.
        constexpr int32_t attack = 3, defence = 4, life = 5;
        mBuffs->SetText(Lang::GetString("toyadventure_buffs", ValueOf(report->Buff, attack),
                                        ValueOf(report->Buff, defence), ValueOf(report->Buff, life)));
    }

private:
    static int32_t ValueOf(const std::map<int32_t, int32_t>& values, int32_t key) {
        // Looks the key up with find, as the operator [] would insert missing keys and doesn't
        // work on a const map.
        const auto found = values.find(key);
        return found == values.end() ? 0 : found->second;
    }

    void OnBind(Binder& node) override {
        // Decides how many labels mSurvivors gets, and with it how many kinds Binding writes. A
        // further kind needs a label in the layout and a higher number here.
        constexpr size_t types = 3;
        node("NodeTitle/mSprKill", mVictoryMark)("NodeTitle/mLblTitle", mResult)("NodeTitle/mLblTime", mFightTime);
        node("CCNode/mNodeIcon", mItem)("CCNode/Texts/mLblName", mCellName)("CCNode/Texts/Level", mLevel);
        node("CCNode/Texts/mBlood", mBloodBar)("CCNode/Texts/mBlood/Text", mBloodText)("DefNum", mDefence);
        node("Solider{0}", mSurvivors, types)("Buff", mBuffs);
    }

    Ref<Node> mVictoryMark;
    Ref<StyledText> mResult, mFightTime, mCellName, mLevel, mBloodText, mDefence, mBuffs;
    Ref<ToyAdventureMonsterItem> mItem;
    Ref<Slider> mBloodBar;
    std::vector<Ref<StyledText>> mSurvivors;
};

class ToyAdventureBuffCell : public UIItem {
public:
    void Binding(const Ref<ToyAdventureBuffModel>& event) {
        // The parameter goes in as text, because the name of the event is built from its type and
        // a string.
        mName->SetText(GetRandomEventName(event->Type, std::to_string(event->Para)));
        mTime->SetText(TimeHelper::GetLocalTimeHHMMSSString(event->Time));
    }

private:
    void OnBind(Binder& node) override { node("Name", mName)("Time", mTime); }

    Ref<StyledText> mName, mTime;
};

}  // namespace

ToyAdventureReportView::ToyAdventureReportView() : mActivity(GetActivity<ActivityToyAdventure>()) {}

void ToyAdventureReportView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("toyadventure_reports"));
}

void ToyAdventureReportView::OnBind(Binder& node) { node("NoneLabel", mNoReports)("InfoList", mReports); }

void ToyAdventureReportView::OnInitializeComponent() {
    UIActionBarBaseView::OnInitializeComponent();
    // Hidden until the reply is there, so that the screen doesn't claim there are no reports while
    // they are still being fetched.
    mNoReports->SetActive(false);
    // Reads the list when the callback runs and not when the request is sent, so it shows what the
    // provider holds by then.
    const auto onReports = [this] {
        const auto& reports = mActivity->DataProvider.BattleReportModels;
        mNoReports->SetActive(reports.empty());
        ShowRows<ToyAdventureBattleReportCell>(mReports, reports);
    };
    mActivity->SendAdventureMailListCmd({this, onReports});
}

// ---- random events ----

ToyAdventureBuffView::ToyAdventureBuffView() : mActivity(GetActivity<ActivityToyAdventure>()) {}

void ToyAdventureBuffView::OnBind(Binder& node) { node("TableView", mEvents)("NoneLabel", mNoEvents); }

// Asks for the events and shows them once the callback runs. The order of the rows is that of
// BuffModels, which the provider sorts with the newest first.
void ToyAdventureBuffView::OnInitializeComponent() {
    const auto onEvents = [this] {
        const auto& events = mActivity->DataProvider.BuffModels;
        // The two conditions are opposites, so either the table or the text is visible, never
        // both.
        mEvents->SetActive(!events.empty());
        mNoEvents->SetActive(events.empty());
        ShowRows<ToyAdventureBuffCell>(mEvents, events);
    };
    mActivity->SendAdventureBuffDetailGetCmd({this, onEvents});
}

}  // namespace ToyAdventure
