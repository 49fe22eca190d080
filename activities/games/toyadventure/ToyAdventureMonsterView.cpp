/*
 * Draws the tower of cells and answers clicks on it. The map view subscribes to the data of the
 * activity, draws what is known already and then asks the server for the map; a change of the map
 * comes back through OnMap, which redraws the cells. A redraw also sets one timer for the moment
 * when the state of a cell next ends, and that timer asks for the map again. The items keep no
 * model: they are painted from the config row and the model given to them, and a click goes back
 * to the view with the id of the cell.
 */
#include "activities/games/toyadventure/ToyAdventureMonsterView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/toyadventure/ActivityToyAdventure.h"
#include "activities/games/toyadventure/ToyAdventureMonsterInfoView.h"
#include "activities/games/toyadventure/ToyAdventureReportView.h"
#include "activities/games/toyadventure/ToyAdventureSoliderViews.h"
#include "activities/games/toyadventure/ToyAdventureStageViews.h"
#include "engine/time/Timer.h"
#include "engine/ui/controls/ScrollArea.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/main/entries/UIBuffItem.h"

namespace ToyAdventure {

// ---- a cell ----

void ToyAdventureMonsterItem::OnBind(Binder& node) {
    // The lambda looks up OnClick at the moment of the click. The view can therefore set the
    // callback after binding and replace it at a redraw.
    node("Bg", mBackground)("Name", mName)("Spr", mBoss)("Mask", mMask)("Box", [this] { OnClick(); });
}

// Sets the mask, the name, the background and the boss picture from the config row alone, so
// nothing is left over from an earlier state of the item. Reports use it by itself; InitMode calls
// it first and then paints the state on top.
void ToyAdventureMonsterItem::InitConfig(const Toy_Adventure_MapConfigLine& config) {
    const bool isBoss = config.Boss == 1;
    mMask->SetActive(false);
    // Floor 3 and Seq 2 give the name "3-2".
    mName->SetText(Format("{0}-{1}", config.Floor, config.Seq));
    mBackground->SetHotImageId(Format(isBoss ? "toy_adventure_{0}_open" : "toy_adventure_{0}_close", config.Color));
    mBoss->SetActive(isBoss);
    if (isBoss) mBoss->SetHotImageId(std::string(config.Icon));
}

// Paints the state of the cell over its plain picture. InitConfig must come first, because it
// hides the mask and resets both images that are changed here.
void ToyAdventureMonsterItem::InitMode(const Toy_Adventure_MapConfigLine& config,
                                       const ToyAdventureMonsterModel& model) {
    using enum EnumToyAdventureMonsterCellState;
    InitConfig(config);
    const EnumToyAdventureMonsterCellState state = model.GetState();
    const bool isInRange = GetActivity<ActivityToyAdventure>()->MonsterDataProvider.IsSelfRange(model.Id);
    // A cell under attack is dimmed only if he can't reach it. One that he can reach stays bright
    // in that state, while None and Lock are dimmed wherever the cell lies.
    mMask->SetActive(state == None || state == Lock || (state == Attacking && !isInRange));
    // A cell that nobody holds keeps the picture from InitConfig, with the boss shown only where
    // the config has one.
    if (!model.IsHeld()) return;
    mBackground->SetHotImageId(Format("toy_adventure_{0}_open", config.Color));
    // InitConfig has hidden this image on cells without a boss. A held cell needs it for the sign
    // of its holder, which also takes the place of a boss picture.
    mBoss->SetActive(true);
    mBoss->SetHotImageId(model.Owner == EnumToyAdventureMonsterCellOwner::Self ? "toy_adventure_self"
                                                                               : "toy_adventure_alliance");
}

// ---- the map ----

ToyAdventureMonsterView::ToyAdventureMonsterView() : mActivity(GetActivity<ActivityToyAdventure>()) {}

void ToyAdventureMonsterView::OnBind(Binder& node) {
    constexpr size_t floors = 10;
    // The pattern fills mFloors with ten nodes. Their number matters later: RefreshCells takes the
    // number of the top floor from the size of this list.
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
    // Ties a red dot to a flag. The dot is captured by value, so the handler keeps its own
    // reference after this method returns, and Disposables ends the subscription together with the
    // view.
    const auto follow = [this](ReactiveProperty<bool>& isLit, const Ref<Node>& dot) {
        isLit.Subscribe({this, [dot](bool isNew) { dot->SetActive(isNew); }}).AddTo(Disposables());
    };
    follow(data.MailRedPoint, mReportRedDot);
    follow(data.TaskRedPoint, mRewardRedDot);
    follow(data.StageRedPoint, mEnergyRedDot);
    const auto showSpeed = [this](int32_t speed) {
        mEnergySpeed->SetText(Lang::GetString("toyadventure_output", speed));
    };
    data.Spd.Subscribe({this, showSpeed}).AddTo(Disposables());
    data.CurEnergy.Subscribe({this, &ToyAdventureMonsterView::ShowStock}).AddTo(Disposables());
    // The subscription is made before the map is requested below, so the reply can't come before
    // there is a handler for it.
    mActivity->MonsterDataProvider.Changed.Subscribe({this, &ToyAdventureMonsterView::OnMap}).AddTo(Disposables());
    // Draws the map from the data at hand, so that the view isn't empty while the request is under
    // way. The reply then draws it again through OnMap.
    RefreshCells();
    mActivity->SendGetAdventureMapDataCmd();
}

void ToyAdventureMonsterView::ShowStock() {
    const ToyAdventureDataProvider& data = mActivity->DataProvider;
    // MaxEnergy is a plain field and not a reactive one, so a new limit appears only when
    // something calls this method.
    mEnergy->SetText(Format("{0} / {1}", data.CurEnergy.Value(), data.MaxEnergy));
}

void ToyAdventureMonsterView::OnMap() {
    RefreshCells();
    ShowStock();  // its limit comes with the map, and nothing else tells of it
    // std::exchange returns the old flag and sets it to true. Only the first map therefore scrolls
    // the view; later ones leave it where he has moved it.
    if (!std::exchange(mWasAtFoot, true)) mMap->SetNormalizedPosition({0, 0});
}

// Rebuilds the items of the floors from the config and the current models, then sets the timer
// anew, since the ends of the states may have changed with the models.
void ToyAdventureMonsterView::RefreshCells() {
    ToyAdventureMonsterDataProvider& map = mActivity->MonsterDataProvider;
    const auto show = [&](ToyAdventureMonsterItem& item, Ptr<const Toy_Adventure_MapConfigLine> row) {
        // GetMonsterModel makes an empty model for a cell that the server hasn't sent, so its
        // result can be dereferenced for a row without a check.
        item.InitMode(*row, *map.GetMonsterModel(row->Id));
        // Only the id is captured. ParseFrom replaces the models, so the click has to look up the
        // one that is current by then.
        item.OnClick = {this, [this, id = row->Id] { OnClickCell(id); }};
    };
    // The nodes run from the highest floor down: with ten of them the first shows floor 10, the
    // next floor 9 and the last floor 1.
    auto floor = static_cast<int32_t>(mFloors.size());
    for (const Ref<Node>& node : mFloors) {
        ShowItems<ToyAdventureMonsterItem>(node, ToyAdventureMonsterDataProvider::GetFloorCellList(floor), show);
        --floor;
    }
    AskAtNextChange();
}

// The map is requested again when the state of a cell ends.
void ToyAdventureMonsterView::AskAtNextChange() {
    constexpr double secondsToSettle = 3;  // for the server to settle it
    const int32_t next = mActivity->MonsterDataProvider.NextChange();
    // 0 means that no state has an end to wait for. A timer left from an earlier redraw is
    // dropped, as its reason is gone.
    if (next == 0) return mNextChange.Dispose();
    // With an end at 1000 and the time at 940, 60 seconds are left, and the request goes out after
    // 63.
    const auto secondsLeft = static_cast<double>(next - TimeHelper::GetWorldTimestampInSec());
    // Assigning to the SerialDisposable disposes of the timer that it held, so repeated redraws
    // don't pile up requests.
    mNextChange =
        Timer::After(secondsLeft + secondsToSettle, {mActivity, &ActivityToyAdventure::SendGetAdventureMapDataCmd});
}

void ToyAdventureMonsterView::OnClickCell(int32_t id) {
    using enum EnumToyAdventureMonsterCellState;
    ToyAdventureMonsterDataProvider& map = mActivity->MonsterDataProvider;
    const Ref<ToyAdventureMonsterModel> cell = map.GetMonsterModel(id);
    const EnumToyAdventureMonsterCellState state = cell->GetState();
    if (state == None || state == Lock) return ToastOf("toyadventure78");  // "You can't reach this cell yet. Take..."
    // The limit stops him only at cells that nobody holds. A held cell can still be opened at the
    // limit, which he needs in order to give one of his own up.
    if (!cell->IsHeld() && map.IsMaxCellLimit()) return ToastOf("toyadventure76");  // "You can't hold more cells..."
    OpenAlert<ToyAdventureMonsterInfoView>()->SetModel(cell);
}

}  // namespace ToyAdventure
