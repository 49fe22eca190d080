/*
 * Draws the mini-map when it opens and turns a tap on it into a jump on the world map.
 * OnInitializeComponent notes the battle field in mShownServerId, requests what the server has to
 * tell and draws the rest at once; the replies come in later through ShowMarkers and the callback
 * in FollowThrone. PosOfCell and CellOfPos convert between cells of the world and places in
 * mFrame, and SetPivot makes the content scale around such a place. ZoomInAndGo and
 * GlideToNeighbour first run their animation and enter the other place when it ends.
 */
#include "worldmap/tools/minimap/MiniMapView.h"

#include <algorithm>

#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "activities/battles/nationalwar/NationWarDataProvider.h"
#include "alliance/core/AllianceFriendController.h"
#include "alliance/core/AllianceSystem.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "effects/status/views/BuffEntranceView.h"
#include "engine/anim/Tween.h"
#include "engine/device/Input.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/ScrollArea.h"
#include "foundation/utils/ui/UITweenHelper.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/WorldMapServerListController.h"
#include "worldmap/kingdom/throne/ThroneTiles.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/singlepvp/SinglePVPClouds.h"
#include "worldmap/tools/minimap/MiniMapItems.h"

namespace {

constexpr double zoomSeconds = 0.6, foldSeconds = 0.2;
constexpr float zoomedInScale = 3.5f;

WorldMapSystem& MiniMapWorld() { return *Systems().WorldMap(); }
WorldMapNavigateController& MapNavigation() { return MiniMapWorld().NavigateController(); }
RapidVector2Int SizeOfWorld() { return TileMapBridge::sWorldMax(); }
// Halves are cut to whole cells: a size of 1201 gives 600. The big throne's marker and the trip to
// a neighbour both use this cell.
RapidVector2Int MiddleOfWorld() { return {SizeOfWorld().x / 2, SizeOfWorld().y / 2}; }

bool IsKingdomMap(const UserSession& user) { return !user.IsInRoom(); }

}  // namespace

void MiniMapView::Open() { UIManager::CreateActionBarView<MiniMapView>(); }

void MiniMapView::OnBind(Binder& node) {
    // Each path extends the one before it, so the three must stay in this order.
    const std::string scroll = "Room/Map/Fit/Scroll", content = scroll + "/Viewport/Content",
                      map = content + "/RotateRect";
    node(scroll, mScroll);
    node(content, mContent);
    node(content + "/BattleLeagueArea", mBattleLeagueArea);
    node(content + "/BattleLeagueArea/Halves", mHalves);
    // The order matters: ShowNeighbours fills entry i with the kingdom that its steps[i] leads to.
    for (const char* server : {"ServerARect", "ServerBRect", "ServerCRect", "ServerDRect"})
        node(Format("{0}/{1}", content, server), mNeighbourPlaces.emplace_back());
    node(map + "/Ground", mGround);
    node(map + "/Clouds", mClouds);
    node(map + "/EventPointer", &MiniMapView::OnClickMap);
    node(map + "/ResourceBgRect", mResourceAreas);
    node(map + "/ItemContentRect", mFrame);
    node(content + "/NormalContentRect", mNormalLayer);
    node(content + "/AllianceContentRect", mAllianceLayer);
    node(content + "/HighContentRect", mTopLayer);
    node(content + "/CurrentPosArrow", mArrow);

    node("AllianceInfoRect", mLegendPanel);
    // The player himself, the leader and the members; below, friends.
    for (int32_t entry : {1, 5, 6})
        node(Format("AllianceInfoRect/AllianceInfo{0}", entry), mAllianceLegend.emplace_back());
    node("AllianceInfoRect/AllianceInfo7", mFriendsLegend);
    node("InfoRect", mNoAllianceHint);
    node("ButtonRect", mButtons);
    node("ButtonRect/ResourceButton", mResourceButton, &MiniMapView::OnClickResourceButton);
    node("ButtonRect/ResourceButton/ResourceOff", mResourceOff);
    node("ButtonRect/AllianceButton", &MiniMapView::OnClickAllianceButton);
    node("ButtonRect/AllianceButton/AllianceOff", mAllianceOff);
    node("ToggleButton", mToggleButton, &MiniMapView::OnClickToggleButton);
    // The same node again, now as the image whose sprite OnClickToggleButton changes.
    node("ToggleButton", mToggleImage);
    node("SuperWeaponButton", mAllianceBuffsButton, [] {
        BuffEntranceView::Open(/*isFullScreen=*/false)->ShowView(BuffEntranceView::INDEX_TABTYPE_ALLIANCE_BUFF);
    });

    node("TitleBgImage", mTitle);
    node("TitleBgImage/ServerNameText", mKingdomNameText);
    node("TitleBgImage/KingNameText", mKingNameText);
    node("TitleBgImage/State", mStateRow);
    node("TitleBgImage/State/StateText", mStateText);
    node("TitleBgImage/State/TimeText", mTimeText);
    node("BattleLeagueInfo", mBattleLeagueInfo);
    node("BattleLeagueInfo/AllianceText", mAllianceText);
    node("BattleLeagueInfo/EnemyText", mEnemyText);
}

void MiniMapView::OnInitializeComponent() {
    // What is shown has to agree with the first values of the flags: the buttons are folded flat
    // and the resource areas hidden, as mAreButtonsOpen and mIsResourceOn are false, and the
    // alliance's markers are on. Otherwise a first tap would seem to do nothing.
    mButtons->SetLocalScale({1, 0, 1});
    mResourceAreas->SetActive(false);
    mAllianceOff->SetActive(false);
    // Set before anything is drawn, as the title, the neighbours and the later jump go by it. It
    // isn't changed afterwards, so the view stays with the battle field it was opened for.
    mShownServerId = MapNavigation().CurrentLookAtBattleFieldId;

    if (IsKingdomMap(User())) FollowThrone();
    // For another battle field no markers are requested; what remains is what ShowBattleField
    // draws itself, such as the big throne of a kingdom.
    if (MapNavigation().IsLookAtCurrentBattleField())
        MiniMapWorld().DataController().RequestMarkers({this, &MiniMapView::ShowMarkers});
    // Has to come before ShowBattleField, which sets the legend panel anew in the alliance arena.
    ShowAllianceLegend();
    ShowBattleField();
    ShowThroneState();

    // Without a target layer the cell is (0, 0), which gives the place (0, 0). The arrow is then
    // hidden, and the zoom starts from that corner.
    const Vector2 viewPos = PosOfCell(
        MiniMapWorld().TargetLayer ? MiniMapWorld().TargetLayer->CurrentViewportCenterLogicPos : RapidVector2Int());
    mArrow->SetActive(viewPos != Vector2());
    ZoomOutFrom(viewPos);
}

// ---- what is shown, by the kind of battle field ----

void MiniMapView::ShowBattleField() {
    const UserSession& user = User();
    const bool isKingdom = IsKingdomMap(user);
    // The battle league isn't among these, but gets the toggle and the buffs button by its own
    // conditions below, and goes without the resource button. In the alliance arena the whole row
    // is hidden.
    const bool hasAllButtons = isKingdom || user.IsBigSmash() || user.IsSinglePVP();
    mGround->SetSprite(SpriteCollectionManager::GetSprite("minimap_" + BigMapLayer::GetWorldMapName()));
    mAllianceBuffsButton->SetActive((hasAllButtons && Me().IsInAlliance()) || user.IsBattleLeague());
    mButtons->SetActive(!user.IsAllianceArena());
    mResourceButton->SetActive(!user.IsBattleLeague());
    mToggleButton->SetActive(hasAllButtons || user.IsBattleLeague());
    for (const Ref<Node>& entry : mAllianceLegend) entry->SetActive(!user.IsAllianceArena());
    const bool hasFriends = !Systems().Alliance()->Friend.FriendUuid.Value().empty();
    mFriendsLegend->SetActive(hasFriends);
    mBattleLeagueArea->SetActive(user.IsBattleLeague());
    mBattleLeagueInfo->SetActive(user.IsBattleLeague());
    if (user.IsAllianceArena()) mLegendPanel->SetActive(hasFriends);  // nothing else is left in it
    if (user.IsSinglePVP()) ShowClouds();

    // The title comes before the parts for each kind of battle field, because ShowNationWar writes
    // its own texts over the names set here.
    ShowTitle();
    if (isKingdom) ShowKingdomMap();
    if (user.IsBattleLeague()) ShowBattleLeague();
    if (user.IsNationWar()) ShowNationWar();
}

void MiniMapView::ShowKingdomMap() {
    // This marker doesn't depend on the server's reply. Relic is one of the kinds that foreign
    // kingdoms show, so it appears there, too.
    MarkModel(EnumMiniMapType::Relic, WorldMapRenderCacheManager::GetBigThroneBodyRenderAssetInfo(),
              WorldMapSpec::LogicPositionToLocationId(MiddleOfWorld()));
    ShowNeighbours();
}

void MiniMapView::ShowBattleLeague() {
    BattleLeagueDataProvider& league = Systems().Player()->BattleLeagueDataProvider;
    // The halves are laid out for a player on the left. For one on the right, a scale of -1 along
    // x swaps them.
    if (!league.IsOnLeftSide()) mHalves->SetLocalScale({-1, 1, 1});
    league.LocationStatusChanged.Subscribe({this, &MiniMapView::ShowBunkerCounts}).AddTo(Disposables());
    // Called once by hand, so that the counts are there before the first change.
    ShowBunkerCounts();
}

void MiniMapView::ShowNationWar() {
    const RefList<NationWarServerModel>& servers = Systems().Player()->NationWarDataProvider.ServerModels;
    mKingdomNameText->SetText(Lang::GetString("strongest_country_01"));  // "War of the kingdoms"
    // Two servers are needed for the line; with fewer it stays empty instead of reading past the
    // end of the list. Of more than two, the first two are named.
    mKingNameText->SetText(servers.size() < 2 ? "" : Format("{0} VS {1}", servers[0]->ServerId, servers[1]->ServerId));
}

void MiniMapView::FollowThrone() {
    WorldMapThroneController& throne = MiniMapWorld().ThroneController();
    // The title is drawn again as well, because whether there is a king depends on the throne's
    // state.
    const Callback<> onThroneInfo(this, [this] {
        mIsThroneKnown = true;
        ShowThroneState();
        ShowTitle();
    });
    // Subscribed before the command is sent, so that the answer can't be missed.
    throne.KindomOfficerModelSubject.Subscribe(onThroneInfo).AddTo(Disposables());
    throne.SendKingdomOfficersCommand();
    // The time left is counted down by drawing the state anew each second. Until the throne is
    // known, this just keeps the row hidden.
    Timer::Every(1, {this, &MiniMapView::ShowThroneState}).AddTo(Disposables());
}

// None until the server has answered: the client may still have the throne of the kingdom shown before.
Ptr<ThroneInfoModel> MiniMapView::ShownThrone() const {
    // Callers have to expect null: ShowThroneState then hides its row, and ShowTitle goes by the
    // server list alone.
    return mIsThroneKnown ? MiniMapWorld().ThroneController().KindomOfficerModel.ThroneInfo.Raw() : nullptr;
}

// A pixel for each tile.
void MiniMapView::ShowClouds() {
    // The texture starts as cloud all over, and the loop clears the tiles that are free. Each tile
    // is asked for, so a world of 1000 by 1000 takes a million calls. It is done once, on opening;
    // clouds that lift later stay in the picture until the map is opened again.
    const Color32 cloud{176, 190, 202, 230}, clear{0, 0, 0, 0};
    const RapidVector2Int size = SizeOfWorld();
    const Ref<Texture> clouds = Texture::Create(size.x, size.y, cloud);
    for (int32_t x = 0; x < size.x; ++x)
        for (int32_t y = 0; y < size.y; ++y)
            if (!MiniMapWorld().SinglePVPCloudController().HasCloud({x, y})) clouds->SetPixel(x, y, clear);
    mClouds->SetTexture(clouds);
    mClouds->SetActive(true);
}

// The neighbouring kingdoms, in the order of the map's edges: high y, low x, high x, low y. A step along one axis of
// the map leads along the other one of their grid.
void MiniMapView::ShowNeighbours() {
    // Entry i belongs to mNeighbourPlaces[i]. For a kingdom at (4, 7) of the grid, the neighbours
    // are (3, 7), (4, 8), (4, 6) and (5, 7), and the first of them stands at the edge of high y.
    constexpr RapidVector2Int steps[] = {{-1, 0}, {0, 1}, {0, -1}, {1, 0}};
    if (MiniMapWorld().DataRef().IsCrossArenaServer(mShownServerId)) return;  // it has no neighbours
    WorldMapServerListController& servers = MiniMapWorld().ServerListController();
    const RapidVector2Int ownCell = WorldMapServerListController::GetServerPosById(mShownServerId);
    // Where the grid has no known kingdom, the place stays empty. The index still advances, so the
    // others keep their edges.
    for (size_t i = 0; i < std::size(steps); ++i)
        if (const Ptr<ServerListInfo> info =
                servers.GetServerInfoById(WorldMapServerListController::GetServerIdByPos(ownCell + steps[i])))
            AddSubitemToNode<MiniMapServerItem>(mNeighbourPlaces[i])
                ->InitMiniMapServerItem(info, {this, &MiniMapView::OnClickNeighbour});
}

void MiniMapView::ShowTitle() {
    const UserSession& user = User();
    const Ptr<ServerListInfo> server = MiniMapWorld().ServerListController().GetServerInfoById(mShownServerId);
    // In the nation war the bar is shown even without a known server, since ShowNationWar fills in
    // the texts. Elsewhere it needs a kingdom whose data are there.
    mTitle->SetActive(user.IsNationWar() || (server && IsKingdomMap(user)));
    if (!server) return;
    const Ptr<ThroneInfoModel> throne = ShownThrone();
    // The name in the server list counts unless a known throne contradicts it. The comparison
    // relies on the enum's order: OpenNoKing and all states before it mean that there is no king.
    // Before the answer the list decides alone, and the callback in FollowThrone corrects the
    // title.
    const bool hasKing = !server->ServerListModelInfo.KingName.empty() &&
                         !(throne && throne->BigThroneState() <= EnumBigThroneState::OpenNoKing);
    const bool isArena = MiniMapWorld().DataRef().IsCrossArenaServer(mShownServerId);
    mKingdomNameText->SetText(AsTyped(server->KingdomName()));
    mKingNameText->SetActive(hasKing);
    // "King: {0}"
    if (hasKing)
        mKingNameText->SetText(Format(isArena ? Lang::GetString("crossArena_kingName") : Lang::GetString(110025),
                                      AsTyped(server->ServerListModelInfo.KingName)));
}

void MiniMapView::ShowThroneState() {
    // A state that isn't listed here has no text, and the whole row is hidden for it.
    static constexpr struct {
        EnumBigThroneState state;
        const char* text;
        TextStyleEnum style;
    } looks[] = {{EnumBigThroneState::OpenNoKing, "110087", TextStyleEnum::KEL_White_Small_},  // "No king yet"
                 {EnumBigThroneState::PeaceTime, "territory_protect_label", TextStyleEnum::New_Green_Small_},
                 {EnumBigThroneState::WarTime, "110085", TextStyleEnum::New_Red_Small_}};  // "War"
    const Ptr<ThroneInfoModel> throne = ShownThrone();
    const int32_t secondsLeft = throne ? throne->LeftTime() : 0;
    // The seconds are tested first, and they are 0 without a throne, so a null throne is never
    // read. A state whose time has run out isn't found either.
    const auto stateLook = std::ranges::find_if(
        looks, [&](const auto& each) { return secondsLeft > 0 && each.state == throne->BigThroneState(); });
    mStateRow->SetActive(stateLook != std::end(looks));
    if (stateLook == std::end(looks)) return;
    mTimeText->SetText(TimeSpec::SecondsToTimeString(secondsLeft));
    mStateText->SetText(Lang::GetString(stateLook->text));
    mStateText->SetStyle(stateLook->style);
}

void MiniMapView::ShowBunkerCounts() {
    const auto [own, enemy] = Systems().Player()->BattleLeagueDataProvider.GetItemCount();
    mAllianceText->SetText(Lang::GetString("season_pvp_61", own));  // "Your alliance: {0:N0}"
    mEnemyText->SetText(Lang::GetString("season_pvp_62", enemy));   // "Enemy: {0:N0}"
}

// ---- places ----

Vector2 MiniMapView::PosOfCell(RapidVector2Int cell) const {
    // The cell becomes a fraction of the world, is scaled to the frame and cut to a whole number.
    // In a world of 1024 and a frame of 256, cell 605 gives 151.25 and thus 151. The division must
    // be done in floats; in integers each cell inside the world would give 0.
    const Vector2 size = mFrame->Size();
    const RapidVector2Int world = SizeOfWorld();
    return {std::trunc(static_cast<float>(cell.x) / static_cast<float>(world.x) * size.x),
            std::trunc(static_cast<float>(cell.y) / static_cast<float>(world.y) * size.y)};
}

RapidVector2Int MiniMapView::CellOfPos(Vector2 mapPos) const {
    // Reverses PosOfCell except for what was cut off: with the same sizes, 151 leads back to cell
    // 604, not 605. That is enough for a jump, but not for telling which tile a marker stands for.
    const Vector2 size = mFrame->Size();
    const RapidVector2Int world = SizeOfWorld();
    return {static_cast<int32_t>(mapPos.x / size.x * static_cast<float>(world.x)),
            static_cast<int32_t>(mapPos.y / size.y * static_cast<float>(world.y))};
}

// ---- going somewhere ----

void MiniMapView::OnClickMap() {
    Vector2 point;
    const Rect frame = mFrame->LocalRect();
    // The point is used only if the pointer could be converted. It counts from the pivot, so the
    // frame's corner is subtracted below: with a frame that begins at -128, a tap at -100 becomes
    // 28.
    if (!Canvas::LocalPoint(mFrame, Input::PointerPosition(), point)) return;
    // The arrow may have been hidden since the opening. SetPivot moves it to the tapped place.
    mArrow->SetActive(true);
    ZoomInAndGo({point.x - frame.x, point.y - frame.y});
}

// The map then grows and shrinks around that place. It is moved, as a new pivot alone would shift it.
void MiniMapView::SetPivot(Vector2 mapPos) {
    const Rect frame = mFrame->LocalRect();
    const Vector3 place = mFrame->WorldPoint({frame.x + mapPos.x, frame.y + mapPos.y, 0});
    mArrow->SetAnchoredPosition(mNormalLayer->LocalPoint(place).XY());
    // Rect and point must be read before the pivot changes, because local coordinates are measured
    // from it.
    const Rect content = mContent->LocalRect();
    const Vector2 point = mContent->LocalPoint(place).XY();
    // The pivot is a fraction of the content's size: with a left edge at -100 and a width of 200,
    // a point at 50 gives 0.75.
    const Vector2 pivot{(point.x - content.x) / content.width, (point.y - content.y) / content.height};
    // A new pivot would shift the picture by the point's distance from the old one, as it appears
    // at the current scale. At scale 3.5 a point at 20 needs a move by 70.
    const Vector2 moved{point.x * mContent->LocalScale().x, point.y * mContent->LocalScale().y};
    mContent->SetPivot(pivot);
    mContent->SetAnchoredPosition(mContent->AnchoredPosition() + moved);
}

void MiniMapView::ZoomOutFrom(Vector2 mapPos) {
    SetPivot(mapPos);
    // Drops the move that SetPivot has just made, so that the place itself sits at the content's
    // anchor while the picture shrinks around it. ZoomInAndGo moves towards the same zero.
    mContent->SetAnchoredPosition({});
    mContent->SetLocalScale(Vector3::One * zoomedInScale);
    Tween::Scale(mContent, Vector3::One, zoomSeconds)->SetEase(Ease::InCubic);
}

void MiniMapView::ZoomInAndGo(Vector2 mapPos) {
    // The opening zoom may still be running and would pull the scale towards 1 against the new
    // tween. It is stopped before SetPivot, which reads the current scale and position.
    Tween::KillAll(mContent);
    SetPivot(mapPos);
    // Dragging would disturb the animation. Scrolling isn't turned on again, since the view closes
    // at the end.
    mScroll->SetEnabled(false);
    const RapidVector2Int cell = CellOfPos(mapPos);
    Tween::MoveAnchored(mContent, {}, zoomSeconds)->SetEase(Ease::InCubic);
    Tween::Scale(mContent, Vector3::One * zoomedInScale, zoomSeconds)
        ->SetEase(Ease::InCubic)
        ->OnComplete({this, [this, cell] {
                          // The world is entered first and the view closed last, as the call still
                          // reads mShownServerId.
                          MiniMapWorld().EnterWorldWithCheck(mShownServerId, cell.x, cell.y);
                          Close();
                      }});
}

// The callback holds the item by a Ref, because the answer comes after this call has returned.
void MiniMapView::OnClickNeighbour(MiniMapServerItem* item) {
    // "Look at {0}?"
    UIManager::CreateConfirmAlert(Lang::GetString(108899, AsTyped(item->ServerListInfo->KingdomName())),
                                  {this, [this, item = Ref(item)] { GlideToNeighbour(item); }});
}

void MiniMapView::GlideToNeighbour(Ref<MiniMapServerItem> item) {
    const Ptr<Node> viewport = mScroll->Viewport();
    mScroll->SetEnabled(false);
    // How far the item is from the middle, in the viewport's coordinates: with the middle at 0 and
    // the item at 300, the content moves by -300. The scale stays as it is.
    const Vector2 toMiddle = viewport->LocalRect().Center() - viewport->LocalPoint(item->Root()->Position()).XY();
    Tween::MoveAnchored(mContent, mContent->AnchoredPosition() + toMiddle, zoomSeconds)
        ->OnComplete({this, [item] {
                          // A neighbour is entered at its middle, taken from the size of the
                          // current world.
                          const RapidVector2Int middle = MiddleOfWorld();
                          MiniMapWorld().EnterWorldWithCheck(item->ServerListInfo->ServerListModelInfo.Id, middle.x,
                                                             middle.y);
                          UIManager::BackToUIMain();
                      }});
}

// ---- buttons ----

void MiniMapView::OnClickToggleButton() {
    mAreButtonsOpen = !mAreButtonsOpen;
    mToggleImage->SetSprite(SpriteCollectionManager::GetSprite(mAreButtonsOpen ? "d-zhengyan" : "city_visual"));
    const Ref<AlphaGroup> group = mButtons->Get<AlphaGroup>();
    const float endScale = mAreButtonsOpen ? 1 : 0, endAlpha = endScale;
    // On a second tap during the fold, the running tweens have to end before the opposite ones
    // begin. Both are started on mButtons, so one call reaches them.
    Tween::KillAll(mButtons);
    Tween::Scale(mButtons, {1, endScale, 1}, foldSeconds);
    Tween::To<float>(
        mButtons, [group] { return group->Alpha(); }, [group](float alpha) { group->SetAlpha(alpha); }, endAlpha,
        foldSeconds);
}

void MiniMapView::ShowAllianceLegend() {
    // The panel needs an alliance and the hint needs none, so this method never shows both. A
    // member who looks at a foreign kingdom sees neither.
    mLegendPanel->SetActive(mIsAllianceOn && Me().IsInAlliance() && MapNavigation().IsLookAtHomeBattleField());
    mNoAllianceHint->SetActive(mIsAllianceOn && !Me().IsInAlliance() && !User().IsSinglePVP());
}

void MiniMapView::OnClickAllianceButton() {
    mIsAllianceOn = !mIsAllianceOn;
    mAllianceOff->SetActive(!mIsAllianceOn);
    // Markers are children of the layer, so those that arrive while it is off stay hidden until it
    // is turned on again.
    mAllianceLayer->SetActive(mIsAllianceOn);
    ShowAllianceLegend();
}

void MiniMapView::OnClickResourceButton() {
    mIsResourceOn = !mIsResourceOn;
    mResourceAreas->SetActive(mIsResourceOn);
    mResourceOff->SetActive(!mIsResourceOn);
}
