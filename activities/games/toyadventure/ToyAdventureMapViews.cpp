/*
 * Shows the tower of cells, the window in which a cell is scouted, attacked or given up, and the
 * lists of battle reports and random events. The map follows the activity's providers: a click
 * opens the window with the cell's current model, the window sends a command and closes, and the
 * change of the provider redraws the map. Each redraw also sets a timer for the next cell whose
 * state ends, which requests the map again. The two lists are filled when the replies to their
 * requests arrive.
 */
#include "activities/games/toyadventure/ToyAdventureMapViews.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/toyadventure/ActivityToyAdventure.h"
#include "activities/games/toyadventure/ToyAdventureSoliderViews.h"
#include "activities/games/toyadventure/ToyAdventureStageViews.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/time/Timer.h"
#include "engine/ui/controls/ScrollArea.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/main/entries/UIBuffItem.h"
#include "ui/richtext/AsTyped.h"

namespace ToyAdventure {

namespace {

// Floor 3, seq 2 gives "3-2 " and the translated name; the row holds the key of the name, not the
// text.
std::string CellTitle(const Toy_Adventure_MapConfigLine& row) {
    return Format("{0}-{1} {2}", row.Floor, row.Seq, Lang::GetString(std::string(row.Name)));
}

}  // namespace

// ---- a cell ----

void ToyAdventureMonsterItem::OnBind(Binder& node) {
    // The lambda looks at OnClick at the moment of the click, so the map can set or replace it
    // after the item has been bound.
    node("Bg", mBackground)("Name", mName)("Spr", mBoss)("Mask", mMask)("Box", [this] { OnClick(); });
}

// Gives the look of a cell that nobody holds, from the table alone. Reports use it by itself, as
// they have no live model. It also takes off the mask and hides the boss picture, so an item can
// be filled again without traces of its last cell.
void ToyAdventureMonsterItem::InitConfig(const Toy_Adventure_MapConfigLine& config) {
    const bool isBoss = config.Boss == 1;
    mMask->SetActive(false);
    mName->SetText(Format("{0}-{1}", config.Floor, config.Seq));
    mBackground->SetHotImageId(Format(isBoss ? "toy_adventure_{0}_open" : "toy_adventure_{0}_close", config.Color));
    mBoss->SetActive(isBoss);
    if (isBoss) mBoss->SetHotImageId(std::string(config.Icon));
}

void ToyAdventureMonsterItem::InitMode(const Toy_Adventure_MapConfigLine& config,
                                       const ToyAdventureMonsterModel& model) {
    using enum EnumToyAdventureMonsterCellState;
    // The plain look comes first, and the lines below change what the live state adds to it.
    InitConfig(config);
    const EnumToyAdventureMonsterCellState state = model.GetState();
    const bool isInRange = GetActivity<ActivityToyAdventure>()->MonsterDataProvider.IsSelfRange(model.Id);
    // Cells that can't be reached are masked. A cell under attack is masked just when it is
    // outside the player's range, so one that he can fight himself stays clear.
    mMask->SetActive(state == None || state == Lock || (state == Attacking && !isInRange));
    if (!model.IsHeld()) return;
    mBackground->SetHotImageId(Format("toy_adventure_{0}_open", config.Color));
    // On a held cell the boss picture serves as the owner's mark. It replaces a boss's icon and
    // also appears on cells without a boss.
    mBoss->SetActive(true);
    mBoss->SetHotImageId(model.Owner == EnumToyAdventureMonsterCellOwner::Self ? "toy_adventure_self"
                                                                               : "toy_adventure_alliance");
}

// ---- the map ----

ToyAdventureMonsterView::ToyAdventureMonsterView() : mActivity(GetActivity<ActivityToyAdventure>()) {}

void ToyAdventureMonsterView::OnBind(Binder& node) {
    constexpr size_t floors = 10;
    node("Map", mMap)("Map/Viewport/Content/MonsterFloor{0}", mFloors, floors);
    node("Top/OutNum", mEnergySpeed)("Top/StockNum", mEnergy)("Top/Buff", mBuffParent);
    node("BottomNode/EnergyBtn/RedPoint", mEnergyRedDot)("BottomNode/RewardBtn/RedPoint", mRewardRedDot);
    node("BottomNode/ReportBtn/RedPoint", mReportRedDot);
    node("BottomNode/ArmyBtn", [] { ToyAdventureSoliderView::Open(EnumToyAdventureSoliderViewType::Adjust); });
    node("BottomNode/EnergyBtn", [] { UIManager::CreateActionBarView<ToyAdventureStageUpgradeView>(); });
    node("BottomNode/RewardBtn", [] { UIManager::CreateActionBarView<ToyAdventureTaskView>(); });
    node("BottomNode/ReportBtn", [] { UIManager::CreateActionBarView<ToyAdventureReportView>(); });
    node("BottomNode/AllianceBtn", [] { Systems().Chat()->ShowChatView(Chat::EnumChatTab::Alliance); });
}

void ToyAdventureMonsterView::OnInitializeComponent() {
    ToyAdventureDataProvider& data = mActivity->DataProvider;
    const Ref<UIBuffItem> buffs = AddSubitemToNode<UIBuffItem>(mBuffParent);
    buffs->OnPressed = [] { OpenAlert<ToyAdventureBuffView>()->Alert()->SetClickBGClose(true); };
    // Ties a red dot to its property for as long as the view lives. The inner lambda copies the
    // dot, because the parameter is a reference that ends with this call.
    const auto follow = [this](ReactiveProperty<bool>& isLit, const Ref<Node>& dot) {
        isLit.Subscribe({this, [dot](bool isNew) { dot->SetActive(isNew); }}).AddTo(Disposables());
    };
    follow(data.MailRedPoint, mReportRedDot);
    follow(data.TaskRedPoint, mRewardRedDot);
    follow(data.StageRedPoint, mEnergyRedDot);
    const auto showSpeed = [this](int32_t speed) {
        mEnergySpeed->SetText(Lang::GetString("toyadventure_speed", speed));
    };
    data.Spd.Subscribe({this, showSpeed}).AddTo(Disposables());
    data.CurEnergy.Subscribe({this, &ToyAdventureMonsterView::ShowStock}).AddTo(Disposables());
    mActivity->MonsterDataProvider.Changed.Subscribe({this, &ToyAdventureMonsterView::OnMap}).AddTo(Disposables());
    // The cells are drawn from what the provider holds already, so the map isn't blank while the
    // request runs. The subscriptions above are in place before the reply can come.
    RefreshCells();
    mActivity->SendGetAdventureMapDataCmd();
}

void ToyAdventureMonsterView::ShowStock() {
    const ToyAdventureDataProvider& data = mActivity->DataProvider;
    mEnergy->SetText(Format("{0}/{1}", data.CurEnergy.Value(), data.MaxEnergy));
}

void ToyAdventureMonsterView::OnMap() {
    RefreshCells();
    ShowStock();  // its limit comes with the map, and nothing else tells of it
    // The first map scrolls to position (0, 0). The exchange leaves the flag true, so later
    // refreshes keep the place to which the player has scrolled.
    if (!std::exchange(mWasAtFoot, true)) mMap->SetNormalizedPosition({0, 0});
}

void ToyAdventureMonsterView::RefreshCells() {
    ToyAdventureMonsterDataProvider& map = mActivity->MonsterDataProvider;
    const auto show = [&](ToyAdventureMonsterItem& item, Ptr<const Toy_Adventure_MapConfigLine> row) {
        item.InitMode(*row, *map.GetMonsterModel(row->Id));
        // The click keeps the id and not the model, so OnClickCell looks up the cell as it is when
        // it is clicked.
        item.OnClick = {this, [this, id = row->Id] { OnClickCell(id); }};
    };
    // The nodes run from the top of the tower down: with ten of them, the first shows floor 10 and
    // the last floor 1.
    auto floor = static_cast<int32_t>(mFloors.size());
    for (const Ref<Node>& node : mFloors) {
        ShowItems<ToyAdventureMonsterItem>(node, ToyAdventureMonsterDataProvider::GetFloorCellList(floor), show);
        --floor;
    }
    // A new map may bring an earlier or later end of a state, so the timer is set anew with each
    // redraw.
    AskAtNextChange();
}

// The map is requested again when the state of a cell ends.
void ToyAdventureMonsterView::AskAtNextChange() {
    constexpr double secondsToSettle = 3;  // for the server to settle it
    const int32_t next = mActivity->MonsterDataProvider.NextChange();
    // 0 means that no cell's state is due to end. The old timer is dropped then, or it would still
    // request the map.
    if (next == 0) return mNextChange.Dispose();
    // If the next change is due at 1000 and it is 940 now, the request goes out after 60 + 3 = 63
    // seconds. When the provider then reports a change, OnMap leads back here for the one after
    // it.
    const auto secondsLeft = static_cast<double>(next - TimeHelper::GetWorldTimestampInSec());
    mNextChange =
        Timer::After(secondsLeft + secondsToSettle, {mActivity, &ActivityToyAdventure::SendGetAdventureMapDataCmd});
}

void ToyAdventureMonsterView::OnClickCell(int32_t id) {
    using enum EnumToyAdventureMonsterCellState;
    ToyAdventureMonsterDataProvider& map = mActivity->MonsterDataProvider;
    const Ref<ToyAdventureMonsterModel> cell = map.GetMonsterModel(id);
    const EnumToyAdventureMonsterCellState state = cell->GetState();
    // The order of the checks matters: a cell out of reach is explained as such, even if the
    // player also holds as many cells as he may.
    if (state == None || state == Lock) return ToastOf("toyadventure78");  // "You can't reach this cell yet. Take..."
    // The limit applies to cells that aren't held yet. A held one can still be opened, which he
    // needs in order to give one up.
    if (!cell->IsHeld() && map.IsMaxCellLimit()) return ToastOf("toyadventure76");  // "You can't hold more cells..."
    OpenAlert<ToyAdventureMonsterInfoView>()->SetModel(cell);
}

// ---- the window of a cell ----

ToyAdventureMonsterInfoView::ToyAdventureMonsterInfoView() : mActivity(GetActivity<ActivityToyAdventure>()) {}

void ToyAdventureMonsterInfoView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("Top/ItemContent", mItem)("HpSlider", mHealthBar)("HpSlider/Text", mHealthText);
    node("Top/Texts/ResSpeed", mCellSpeed)("Top/Texts/OwnerName", mOwnerName)("Top/Texts/SoliderNum", mSoldierCount);
    node("Top/Texts/SoliderType", mSoldierType)("Top/Texts/Time", mTime);
    // Both scout buttons lead to the same handler, which tells a free scouting from a paid one by
    // the data. ShowActions shows one of them at most.
    node("Bottom/FreeBtn", mFreeScoutButton, &ToyAdventureMonsterInfoView::OnClickScout);
    node("Bottom/ScoutBtn", mScoutButton, &ToyAdventureMonsterInfoView::OnClickScout);
    node("Bottom/AttackBtn", mAttackButton, &ToyAdventureMonsterInfoView::OnClickAttack);
    node("Bottom/GiveUpBtn", mGiveUpButton, &ToyAdventureMonsterInfoView::OnClickGiveUp);
}

// Has to be called after opening, as the window has no content of its own. It keeps the model and
// the table's row for the buttons; without a row it returns before filling in anything.
void ToyAdventureMonsterInfoView::SetModel(const Ref<ToyAdventureMonsterModel>& model) {
    mModel = model;
    mConfig = Toy_Adventure_MapConfig::GetDataById(model->Id);
    if (!mConfig) return;
    mTitle->SetText(CellTitle(*mConfig));
    mItem->InitMode(*mConfig, *model);
    mCellSpeed->SetText(WithTitle(Lang::GetString("toyadventure28"),  // "Energy"
                                  Lang::GetString("toyadventure_speed", mConfig->Produce_Minutes)));
    // The guards' type and number are hidden separately, each by its own value, so a cell without
    // guards shows neither an empty type nor a zero.
    mSoldierType->SetActive(model->SoliderType != EnumToyAdventureSoliderType::None);
    mSoldierType->SetText(
        WithTitle(Lang::GetString("toyadventure27"), SoliderTypeName(model->SoliderType)));  // "Guarded by"
    mSoldierCount->SetActive(model->SoliderNum > 0);
    mSoldierCount->SetText(
        WithTitle(Lang::GetString("toyadventure45"), std::to_string(model->SoliderNum)));  // "Defenders"
    ShowState();
    ShowActions();
}

namespace {

// The text above the countdown; null for a state without an end.
const char* NameOfPhase(EnumToyAdventureMonsterCellState state) {
    using enum EnumToyAdventureMonsterCellState;
    switch (state) {
        case Attacking: return "toyadventure29";        // "Recovers in"
        case UnderOccupation: return "toyadventure30";  // "Occupied in"
        case GivingUp: return "toyadventure31";         // "Free again in"
        default: return nullptr;
    }
}

}  // namespace

void ToyAdventureMonsterInfoView::ShowState() {
    using enum EnumToyAdventureMonsterCellState;
    const EnumToyAdventureMonsterCellState state = mModel->GetState();
    // Health matters while a cell can still be fought for. In the other states the bar is hidden,
    // though its value is set all the same.
    mHealthBar->SetActive(state == Unlock || state == Attacking);
    // Blood is a percentage and the slider takes a share: 75 becomes 0.75 on the bar and "75%" in
    // the text.
    mHealthBar->SetValue(mModel->Blood / 100.0);
    mHealthText->SetText(Format("{0}%", mModel->Blood));
    mOwnerName->SetActive(state == Occupied);
    mOwnerName->SetText(WithTitle(Lang::GetString(110082), AsTyped(mModel->Name)));  // "Held by"

    const char* phase = NameOfPhase(state);
    mTime->SetActive(phase);
    // Without a phase the line is hidden and no countdown is started, so nothing will close the
    // window by itself.
    if (!phase) return;
    // The "{0}" is put in as plain text, and it remains in the pattern as the place where the
    // countdown writes the time.
    mTime->Pattern = WithTitle(Lang::GetString(phase), "{0}");
    mTime->Write = &TimeHelper::GetTimeStringBySeconds;
    // When the phase ends, the state and the buttons shown here are out of date, so the window
    // closes. The map's own timer requests the new state a little later.
    mTime->Until(mModel->PhaseEnd(), {this, [this] { CloseAlert(); }});
}

void ToyAdventureMonsterInfoView::ShowActions() {
    using enum EnumToyAdventureMonsterCellState;
    const ToyAdventureDataProvider& data = mActivity->DataProvider;
    const EnumToyAdventureMonsterCellState state = mModel->GetState();
    // Held cells are left out here, unlike in InitMode. That is why the attack and give-up buttons
    // don't appear together.
    const bool isInRange = mActivity->MonsterDataProvider.IsSelfRange(mModel->Id) && !mModel->IsHeld();
    // Scouting is offered for a cell without guards that isn't under attack. If it has guards, the
    // attack button is what remains.
    const bool canScout = isInRange && state != Attacking && mModel->SoliderType == EnumToyAdventureSoliderType::None;
    // With 2 free scoutings left the free button shows the 2; with 0 the other one takes its place
    // and shows the price in energy.
    mFreeScoutButton->SetActive(canScout && data.FreeScoutNum >= 1);
    mFreeScoutButton->SetButtonText(Lang::GetString("toyadventure_free_scout", data.FreeScoutNum));
    mScoutButton->SetActive(canScout && data.FreeScoutNum < 1);
    mScoutButton->SetIconSprite(SpriteCollectionManager::GetSprite("toy_adventure_res"));
    mScoutButton->SetNumberText(std::to_string(data.ScoutEnergy));
    mAttackButton->SetActive(isInRange);
    mGiveUpButton->SetActive(mModel->IsHeld());
    // The button appears on each held cell but can be pressed on his own once it is Occupied. An
    // ally's cell, or one still being occupied or given up, shows it disabled.
    mGiveUpButton->SetInteractable(state == Occupied && mModel->Owner == EnumToyAdventureMonsterCellOwner::Self);
}

void ToyAdventureMonsterInfoView::OnClickScout() {
    const ToyAdventureDataProvider& data = mActivity->DataProvider;
    // Energy counts just when no free scouting is left. At a price of 50 and a stock of 40 the
    // toast appears and the window stays open; with one free scouting the stock isn't looked at.
    if (data.FreeScoutNum < 1 && data.CurEnergy.Value() < data.ScoutEnergy)
        return ToastOf("adventure_energy_not_enough");
    mActivity->SendAdventureScoutCmd(mModel->Id);
    CloseAlert();
}

// The stage's quality has to reach that of the cell: at 2, a cell of 3 is refused with the name of
// the stage it needs. A value of -1 skips the check, so all cells pass it after the last stage.
void ToyAdventureMonsterInfoView::OnClickAttack() {
    const int32_t quality = mActivity->DataProvider.Quality;  // below 0: the last stage is done
    // "This cell opens with the stage "{0}". Your tasks lead there."
    if (quality >= 0 && quality < mConfig->Quality) return ToastOf("toyadventure77", GetQualityName(mConfig->Quality));
    // The id is copied before the window closes, since its members shouldn't be relied on after
    // that.
    const int32_t cell = mModel->Id;
    CloseAlert();
    ToyAdventureSoliderView::Open(EnumToyAdventureSoliderViewType::Attack, cell);
}

void ToyAdventureMonsterInfoView::OnClickGiveUp() {
    // "You can't give up your last cell."
    if (mActivity->MonsterDataProvider.IsMinCellLimit()) return ToastOf("toyadventure104");
    // The window closes without waiting for the reply. The answer goes into MonsterDataProvider,
    // and the map redraws itself from there.
    mActivity->SendAdventureAbandonCmd(mModel->Id);
    CloseAlert();
}

// ---- reports ----

namespace {

class ToyAdventureBattleReportCell : public UIItem {
public:
    void Binding(const Ref<ToyAdventureBattleReportModel>& report) {
        // A report may name a cell that the table doesn't have. The cell's picture and title are
        // left out then, and the rest of the report still shows.
        const auto row = Toy_Adventure_MapConfig::GetDataById(report->Id);
        mVictoryMark->SetActive(report->IsVictory());
        mResult->SetText(Lang::GetString(report->IsVictory() ? 105117 : 105118));  // "Victory", "Defeat"
        mFightTime->SetText(TimeHelper::GetLocalTimeHHMMSSString(report->CreateTime));
        mItem->SetActive(row != nullptr);
        if (row) mItem->InitConfig(*row);
        mCellName->SetText(row ? CellTitle(*row) : "");
        mLevel->SetText(Lang::GetString("toyadventure99", report->Level));  // "Stage level {0}"
        // MonsterBlood is a percentage that may have a fraction: 37.5 sets the bar to 0.375, and
        // the text shows one decimal.
        mBloodBar->SetValue(report->MonsterBlood / 100.0);
        mBloodText->SetText(Format("{0:N1}%", report->MonsterBlood));
        mDefence->SetText(
            Lang::GetString("toyadventure_defenders", SoliderTypeName(report->MonsterType), report->MonsterRemain));
        // The index of a line is also the value of the soldier type, so the order of the nodes has
        // to match the enum. Types without survivors or wounded get a 0 through ValueOf.
        for (int32_t type = 0; type < std::ssize(mSurvivors); ++type)
            mSurvivors[type]->SetText(
                Lang::GetString("toyadventure_survivors", SoliderTypeName(EnumToyAdventureSoliderType{type}),
                                ValueOf(report->SoliderSurvival, type), ValueOf(report->SoliderWounded, type)));
        // These are the keys of the three bonuses in the report's Buff map, in the order in which
        // the text expects them.
        constexpr int32_t attack = 3, defence = 4, life = 5;
        mBuffs->SetText(Lang::GetString("toyadventure_buffs", ValueOf(report->Buff, attack),
                                        ValueOf(report->Buff, defence), ValueOf(report->Buff, life)));
    }

private:
    // A missing key counts as 0. The lookup uses find, because operator[] would insert the key and
    // isn't available on a const map.
    static int32_t ValueOf(const std::map<int32_t, int32_t>& values, int32_t key) {
        const auto found = values.find(key);
        return found == values.end() ? 0 : found->second;
    }

    void OnBind(Binder& node) override {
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
        // The push of an event gives its value as text while the history has a number, so it is
        // converted for the same naming function.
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
    // The label stays hidden until the reply is in, or it would say that there are no reports
    // before anyone knows.
    mNoReports->SetActive(false);
    // Runs after the activity has parsed the reply, so it reads the reports from DataProvider and
    // needs no argument. The same command puts out the red dot on the map's report button.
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

void ToyAdventureBuffView::OnInitializeComponent() {
    // The table and the label take turns: one of them shows, depending on whether the history has
    // events. This is decided when the reply arrives, and the view doesn't follow later events
    // while it is open.
    const auto onEvents = [this] {
        const auto& events = mActivity->DataProvider.BuffModels;
        mEvents->SetActive(!events.empty());
        mNoEvents->SetActive(events.empty());
        ShowRows<ToyAdventureBuffCell>(mEvents, events);
    };
    mActivity->SendAdventureBuffDetailGetCmd({this, onEvents});
}

}  // namespace ToyAdventure
