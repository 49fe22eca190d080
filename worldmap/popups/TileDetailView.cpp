/*
 * Gives the pop-ups of map tiles their common frame: a template with title, place, favorite and
 * share buttons, a group of action buttons, and a waiting state. AttachTo comes first, since the
 * share text and the favorite take the tile's location from the template. Actions go one after
 * another into a fixed set of buttons, which Clear empties so that a pop-up can build them anew.
 * While a tile's detail is awaited, the details and buttons are transparent, and they fade in when
 * the waiting ends.
 */
#include "worldmap/popups/TileDetailView.h"

#include "app/audio/AudioSystem.h"
#include "app/localization/LocalizationService.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/types/GuideTarget.h"
#include "engine/time/Timer.h"
#include "foundation/utils/extensions/GameObjectExtension.h"
#include "foundation/utils/ui/UITweenHelper.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"
#include "worldmap/popups/TileDetailViewHelper.h"
#include "worldmap/tools/favorites/WorldMapFavoriteController.h"

// ---- the frame ----

void BigMapTileViewTemplate::OnBind(Binder& node) {
    node("Title/LineImage", mLineImage);
    node("Title/BtnFavorite", mFavoriteButton, &BigMapTileViewTemplate::OnClickFavorite);
    node("Title/BtnClose", mCloseButton, &BigMapTileViewTemplate::ClosePopup);
    node("Title/TxtTitle", mTitleText);
    node("Title/ImgAllianceIcon", mIconImage);
    node("Share", mShare);
    node("Share/BtnShare", &BigMapTileViewTemplate::OnClickShare);
    node("Share/TxtLocatiion", mPlaceText);
    node("TxtAllianceName", mDescriptionText);
    node("BusyIndicator", mBusyIndicator);
}

// Null is accepted: the place then stays as it was, and the favorite button merely closes the
// pop-up.
void BigMapTileViewTemplate::AttachTo(const Ref<BaseTileModel>& model) {
    mModel = model;
    if (model) SetLocation(true, model->Location());
}

void BigMapTileViewTemplate::SetTitle(bool visible, const std::string& title) {
    mTitleText->SetActive(visible);
    mTitleText->SetText(AsTyped(title));
}

void BigMapTileViewTemplate::SetLocation(bool visible, RapidVector2Int location) {
    mPlaceText->SetActive(visible);
    // The text is set even when it is hidden, because OnClickShare falls back on it when there is
    // no ShareInfo.
    mPlaceText->SetText(Format("{0}:{1}", location.x, location.y));
}

void BigMapTileViewTemplate::SetDesc(bool visible, const std::string& desc) {
    mDescriptionText->SetActive(visible);
    mDescriptionText->SetText(AsTyped(desc));
}

void BigMapTileViewTemplate::SetIcon(bool visible, const std::string& spriteName) {
    mIconImage->SetActive(visible);
    // The sprite is looked up only when the icon is to be seen, so the name may be empty when
    // hiding it.
    if (visible) mIconImage->SetSprite(SpriteCollectionManager::GetSprite(spriteName));
}

// The indicator appears only after half a second of waiting, so quick replies don't make it flash.
// If the reply comes after 0.2 seconds, mHasStoppedWaiting is already set when the timer fires,
// and the indicator stays hidden.
void BigMapTileViewTemplate::SetBusyIndicatorVisible(bool visible) {
    constexpr double patienceSeconds = 0.5;
    mBusyIndicator->SetActive(false);
    if (visible)
        Timer::After(patienceSeconds, {this, [this] { mBusyIndicator->SetActive(!mHasStoppedWaiting); }})
            .AddTo(Disposables());
    else
        mHasStoppedWaiting = true;
}

// The part of a shared place between name and coordinates. It is a single space only if the map
// shows the player's own server and neither a cross-server state nor an arena applies; otherwise
// it names the arena or the server.
std::string BigMapTileViewTemplate::GetServerString() {
    WorldMapSystem& world = TileDetailView::World();
    const UserSession& session = User();
    const int32_t shownServer = world.NavigateController().CurrentLookAtBattleFieldId;
    if (Me().ServerId == shownServer && !world.CrossServerController().IsInCrossServerState() &&
        !session.IsCrossingArena())
        return " ";
    // "(Alliance arena)"
    return session.IsAllianceArena() ? Lang::GetString("guildbattle_1") : Format(" K:{0}, ", shownServer);
}

// Needs AttachTo first, as it reads the model's location. "Wood" at level 3 and 120:45 gives "Wood
// Lv.3 120:45" at home and "Wood Lv.3 K:12, 120:45" on server 12. The server is written in now,
// not when the player presses share.
void BigMapTileViewTemplate::SetShareInfo(const std::string& name, int32_t level) {
    const std::string title = level > 0 ? Format("{0} Lv.{1}", name, level) : name + " ";
    ShareInfo = Format("{0}{1}{2}:{3}", title, GetServerString(), mModel->Location().x, mModel->Location().y);
}

void BigMapTileViewTemplate::OnClickFavorite() {
    if (mModel)
        TileDetailView::World().FavoriteController().AddFavoriteTile(mModel->Location().x, mModel->Location().y,
                                                                     FavoriteName);
    ClosePopup();
}

void BigMapTileViewTemplate::OnClickShare() {
    Systems().Chat()->ProcessWorldMapLocationShare(ShareInfo.empty() ? GetServerString() + mPlaceText->GetText()
                                                                     : ShareInfo);
}

void BigMapTileViewTemplate::ClosePopup() {
    // Does nothing if the template's container isn't an alert.
    if (const Ptr<UIAlertBody> popup = Cast<UIAlertBody>(Container())) popup->CloseAlert();
}

// ---- the buttons ----

void ButtonGroup::OnBind(Binder& node) {
    constexpr int32_t rows = 4, buttons = buttonsPerRow * rows;
    node("ButtonHorizontalLayout{0}", mRows, rows);
    // Add sets what a press does. The empty handlers make them buttons that the tutorial can point at.
    for (int32_t i = 0; i < buttons; ++i) {
        Ref<StyledButton> button;
        // Rows and buttons count from 1, and the buttons' numbers run on across rows: the first
        // button of the second row is buttonsPerRow + 1, not 1.
        node(Format("ButtonHorizontalLayout{0}/Button{1}", i / buttonsPerRow + 1, i + 1), button, [] {});
        mButtons.Add(button);
    }
    Clear();
}

void ButtonGroup::OnInitGuideObjIdentify() {
    // The tutorial's target is a place in the group, not a certain action, so the order in which a
    // pop-up adds its buttons decides what it points at.
    mGuide.AddIdentify(mButtons.GetButtonByOrder(2)->GetNode(), {Idientify_Index_Enum::Buttongroup_8000600});
}

// Hides the rows as well as the buttons, and Add shows a row again when its first button is used.
void ButtonGroup::Clear() {
    mButtons.SetVisibleForAll(false);
    mCount = 0;
    for (const Ref<Node>& row : mRows) row->SetActive(false);
}

// Returns null once the buttons are used up, and then neither the count nor a row changes.
Ptr<StyledButton> ButtonGroup::Add(const std::string& text, Callback<> click) {
    const Ptr<StyledButton> button = mButtons.GetButtonByIndex(mCount);
    if (!button) return nullptr;
    mRows[mCount / buttonsPerRow]->SetActive(true);
    ++mCount;
    // This call is given no index, so mButtons picks the place itself; mCount must keep step with
    // it, or the returned button would not be the one just filled.
    mButtons.UpdateButtonByAutoOrder(text.c_str(), std::move(click));
    // Buttons are used again after Clear and may still be red or yellow from their last action, so
    // each starts out blue. Callers set another style afterwards.
    button->SetStyle(ButtonStyleEnum::LargeButtonNormalBlue);
    return button;
}

// ---- the pop-up ----

void TileDetailView::OnBind(Binder& node) {
    // The template is required, while simpler pop-ups may do without the button group or the
    // details.
    node("Template", mTemplate);
    node.Optional("ButtonGroup", mButtons);
    node.Optional("Details", mDetails);
}

void TileDetailView::AttachTo(const Ref<BaseTileModel>& model, const std::string& title) {
    mTileModel = model;
    mTemplate->AttachTo(model);
    // The title also becomes the name under which the tile is saved as a favorite.
    mTemplate->FavoriteName = title;
    mTemplate->SetTitle(true, title);
}

// With a watchtower below level 2 no button is added at all, not even a gray one.
void TileDetailView::AddScoutButton(const char* key) {
    constexpr int32_t firstLevelWithScouts = 2;
    if (World().DataRef().WatchTowerLevel() >= firstLevelWithScouts)
        AddAction(key, TileDetailViewHelper::ShowScoutView);
}

Ptr<StyledButton> TileDetailView::AddActionButton(const char* key, Callback<> click) {
    const Ptr<StyledButton> button = mButtons->Add(*key ? Lang::GetString(key) : "", std::move(click));
    // The keys are compared as string views, since comparing the bare pointers would compare
    // addresses and not text. The key may be empty, which gives a button without text, but not
    // null.
    const bool isAttack = std::string_view(key) == "108607" || std::string_view(key) == "108723";
    if (button && isAttack) button->SetStyle(ButtonStyleEnum::LargeButtonNormalRed);  // as on monsters' cards
    return button;
}

bool TileDetailView::IsLookAtCurrentBattleField() { return World().NavigateController().IsLookAtCurrentBattleField(); }

void TileDetailView::PlaySound(std::string_view name) {
    if (!name.empty()) Systems().Audio()->PlayEffect2D(std::string(name));
}

// Sounds call wood paint, stone metal, iron battery, food plastic and silver spray.
void TileDetailView::PlayResourceSound(EnumWorldResourceType type) {
    static constexpr const char* sounds[] = {"building_farm_paint",   "building_farm_metal", "building_farm_battery",
                                             "building_farm_plastic", "building_farm_spray", "use_gold"};
    // The enum's value is the index, so the order of the sounds has to follow that of the enum. A
    // negative value turns into a huge index, so it stays silent like one past the end.
    if (const auto index = static_cast<size_t>(type); index < std::size(sounds)) PlaySound(sounds[index]);
}

void TileDetailView::SetWaitingVisible(bool visible) {
    // Asking for the state it already has does nothing. Otherwise each further reply would fade
    // the details and buttons in again.
    if (std::exchange(mIsWaiting, visible) == visible) return;
    mTemplate->SetBusyIndicatorVisible(visible);
    const auto hideOrFadeIn = [visible](Ptr<Node> part) {
        if (visible)
            UITweenHelper::SetObjAplha(part, 0);
        else
            UITweenHelper::CustomFaded(part);
    };
    if (mDetails) hideOrFadeIn(mDetails);
    if (mButtons) hideOrFadeIn(mButtons->Root());
}

// Reverses the order within each line, not the order of the lines. A second call would turn them
// back, so it belongs in the binding, which happens once.
void TileDetailView::MirrorLinesInArabic(Ptr<Node> lines) {
    if (!LocalizationService::Instance().IsArabic()) return;
    for (size_t i = 0; i < lines->ChildCount(); ++i) GameObjectExtension::ReverseChildren(lines->Child(i));
}
