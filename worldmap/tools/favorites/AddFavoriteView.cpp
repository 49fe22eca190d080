/*
 * Runs the window in which a place gets a name and one of three kinds, whether it is new or noted
 * before. Both ways in end in ShowPlace, which stores the key of the place and fills the fields;
 * Choose tracks the kind, and OnClickOk sends the result to the controller.
 */
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/tools/favorites/FavoriteViews.h"
#include "worldmap/tools/favorites/WorldMapFavoriteController.h"

namespace {

WorldMapFavoriteController& NotedPlaces() { return Systems().WorldMap()->FavoriteController(); }

}  // namespace

void AddFavoriteView::Open(RapidVector2Int place, const std::string& title) {
    // The window opens before the list is known; the check below only shows a notice and blocks
    // nothing.
    const Ptr<AddFavoriteView> view = OpenAlert<AddFavoriteView>();
    view->ShowPlace(WorldMapSpec::LogicPositionToLocationId(place),
                    Systems().WorldMap()->NavigateController().CurrentLookAtBattleFieldId, title, 0);
    // Waits for the list: a place that is noted already would be noted anew.
    NotedPlaces().WhenListed({&*view, [view] {
                                  if (NotedPlaces().ContainFavorite(view->mServerId, view->mPlace))
                                      ToastOf("alliance_favo_tips");
                              }});
}

void AddFavoriteView::Open(const FavoModel& favorite) {
    OpenAlert<AddFavoriteView>()->ShowPlace(favorite.Point, favorite.Server, favorite.Name, favorite.Type);
}

void AddFavoriteView::OnBind(Binder& node) {
    node("m_location", mPlaceText);
    node("InputField", mNameField);
    node("Icons/m_icon{0}", mTypeIcons, FavoModel::TypeCount, &AddFavoriteView::Choose);
    node("m_selectSprite", mSelectionFrame);
    node("m_btnOk", &AddFavoriteView::OnClickOk);
}

void AddFavoriteView::ShowPlace(int64_t point, int32_t server, const std::string& title, int32_t type) {
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(point);
    mPlace = point;
    mServerId = server;
    mPlaceText->SetText(Lang::GetString(108502, place.x, place.y));  // "{0}:{1}"
    mNameField->SetText(title);
    // Choose uses the type as an index without checking it, so one outside 0 to 2, such as 5,
    // becomes 0 here.
    Choose(type >= 0 && type < FavoModel::TypeCount ? type : 0);
}

void AddFavoriteView::Choose(int32_t type) {
    mType = type;
    mSelectionFrame->SetParent(mTypeIcons[type], /*keepWorldPlace=*/false);
}

void AddFavoriteView::OnClickOk() {
    // An edit goes the same way: server and point are unchanged, so the controller replaces the
    // entry. The window doesn't wait for the reply.
    NotedPlaces().SendWorldAddFavoriteCommand(mNameField->GetText(), mPlace, mType, mServerId);
    CloseAlert();
}
