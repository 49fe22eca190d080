#include "worldmap/kingdom/throne/ThroneTileViews.h"

#include "activities/awaited/MapTiles.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/kingdom/throne/ThroneViews.h"
#include "worldmap/popups/TileDetailViewHelper.h"

using namespace TileDetailViewHelper;

// ---- the frame ----

void BigMapThroneTileView::OnBind(Binder& node) {
    TileDetailView::OnBind(node);
    node("Details", _InfosRect);
    node("Details/Player/Title", _PlayerTitleText);
    node("Details/Player/Value", _PlayerNameText);
    node("Details/Alliance/Title", _AllianceTitleText);
    node("Details/Alliance/Value", _AllianceNameText);
}

void BigMapThroneTileView::ShowTile(const Ref<HaveOwnerTileModel>& model, const std::string& title) {
    AttachTo(model, title);
    Template->ShareInfo =
        Format("{0} {1}{2}:{3}", title, Template->GetServerString(), model->Location().x, model->Location().y);
    _PlayerNameText->SetText(model->HasOwner() ? model->OwnerName : "~");
    _AllianceNameText->SetText(model->HasAlliance() ? model->AllianceName : "~");
}

void BigMapThroneTileView::ResetButtons(Callback<> showInfo, Callback<> addButtons) {
    Buttons->Clear();
    if (!IsLookAtCurrentBattleField()) return AddInfo(showInfo);
    addButtons();
    TileDetailButtonHelper::CheckAddAllianceMark(*this);
}

void BigMapThroneTileView::AddInfo(Callback<> showInfo) {
    AddAction("110076", [this, showInfo] {
        showInfo();
        CloseAlert();
    });
}

void BigMapThroneTileView::AddWarButtons(EnumTileOwnerType owner, bool canScoutEmpty) {
    const bool isFriendly = owner == EnumTileOwnerType::PlayerSelf || owner == EnumTileOwnerType::PlayerAlliance;
    AddAction(isFriendly ? "133169" : "108607", ShowMarchView);
    AddAction(isFriendly ? "110067" : "108726", ShowMassMarchView);
    if (owner == EnumTileOwnerType::PlayerSelf)
        AddAction("108724", ShowOccupiedTroopInfo);
    else if (!isFriendly && (canScoutEmpty || owner == EnumTileOwnerType::PlayerOther))
        AddAction("108722", ShowScoutView);
}

void BigMapThroneTileView::ResetButtons(const ThroneCalendar& calendar, EnumTileOwnerType owner, Callback<> showInfo) {
    const EnumBigThroneState state = calendar.BigThroneState();
    ResetButtons(showInfo, {this, [=, this] {
                                const bool isWar = state == EnumBigThroneState::WarTime;
                                if (isWar || state == EnumBigThroneState::PeaceTime) AddInfo(showInfo);
                                if (isWar) AddWarButtons(owner, true);
                            }});
}

// ---- the thrones ----

void BigMapBigThroneView::Open(const Ref<BigThroneTileModel>& model) {
    const auto view = ShowBigMapView<BigMapBigThroneView>();
    view->ShowTile(model, Lang::GetString("110172"));
    view->ResetButtons(*model, model->TileOwnerType, [model] {
        WorldMapSystem& world = World();
        if (world.DataRef().IsCrossArenaServer(world.NavigateController().CurrentLookAtBattleFieldId))
            ArcadeGameStatusView::Open(model);
        else
            world.ShowBigThroneStatusView();
    });
}

void BigMapTrebuchetView::Open(const Ref<TrebuchetTileModel>& model) {
    const auto view = ShowBigMapView<BigMapTrebuchetView>();
    view->ShowTile(model, Lang::GetString("110081"));
    view->ResetButtons(*model, model->TileOwnerType, [model] { TrebuchetInfoView::Open(model); });
}

void BigMapSmallThroneView::Open(const Ref<SmallThroneTileModel>& model) {
    const auto view = ShowBigMapView<BigMapSmallThroneView>();
    const Callback<> showInfo = [model] { SmallThroneStatusView::Open(model); };
    view->ShowTile(model, model->ThroneName());
    view->BigMapThroneTileView::ResetButtons(
        showInfo, {view, [view = view.Raw(), model, showInfo] {
                       const bool isBattle = model->SmallThroneInfoStatus == EnumSmallThroneInfoStatus::Battle;
                       if (isBattle || model->SmallThroneInfoStatus == EnumSmallThroneInfoStatus::Protect)
                           view->AddInfo(showInfo);
                       if (isBattle) view->AddWarButtons(model->TileOwnerType, false);
                   }});
}
