/*
 * Lays all kingdoms out on one large board, joins neighbours with paths and lets the player move
 * over it. ShowKingdoms builds everything once: it sizes the board, places each kingdom by its
 * cell, adds the paths and centres the player's current kingdom. GetRealPoint gives unscaled board
 * points; BoardPositionFor multiplies them by the template's scale and by the current zoom, which
 * is kept only in the content's local scale. From then on Zoom runs every frame, a click on a
 * kingdom enters it, and the search slides the board to one.
 */
#include "worldmap/kingdom/ServerListView.h"

#include <set>

#include "activities/battles/throne/ActivityThroneController.h"
#include "activities/framework/ActivitySystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/anim/Tween.h"
#include "engine/device/Input.h"
#include "engine/time/Timer.h"
#include "engine/ui/controls/ScrollArea.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapServerListController.h"
#include "worldmap/tools/MoveToAlertContent.h"

namespace {

constexpr int32_t blockSide = 1200;  // of nine kingdoms
constexpr float boardScale = 0.8f;   // the template scales everything on the board by this

// Where each of them lies in its block, from its lower left corner, in steps of two.
constexpr RapidVector2Int placesInBlock[] = {{95, 11},   {243, 37},  {440, 11},  {38, 223}, {295, 188},
                                             {433, 179}, {101, 347}, {269, 397}, {459, 334}};
// Numbers the nine places row by row from the bottom: cell (8, 9) has the remainders 2 and 0 and
// so place 2, cell (7, 5) has 1 and 2 and so place 7. Cells must not be negative, as the remainder
// would be too and the index would leave the table.
constexpr int32_t PlaceInBlock(RapidVector2Int cell) { return cell.x % 3 + 3 * (cell.y % 3); }

// Adds the corner of the cell's block to the cell's place within it. Cell (8, 9) lies in block (2,
// 3) at place 2, which is {440, 11}, so its point is (2400 + 880, 3600 + 22) = (3280, 3622).
Vector2 GetRealPoint(RapidVector2Int cell) {
    const RapidVector2Int place = placesInBlock[PlaceInBlock(cell)];
    // The division must come before the multiplication, because it drops the remainder: 8 / 3 *
    // 1200 is 2400, the block's edge, while 8 * 1200 / 3 would be 3200.
    return {static_cast<float>(cell.x / 3 * blockSide + 2 * place.x),
            static_cast<float>(cell.y / 3 * blockSide + 2 * place.y)};
}

// The pivots of the paths' pictures: first of the paths to the right from each place of a block, then of those upwards.
constexpr Vector2 linePivots[] = {{0, 0.2f},  {0, 0.96f}, {0, 0.9f},  {0, 0.96f}, {0, 0.9f},  {0, 0.12f},
                                  {0, 0.11f}, {0, 0.98f}, {0, 0.42f}, {0.95f, 0}, {0.05f, 0}, {0.75f, 0},
                                  {0.04f, 0}, {0.9f, 0},  {0.09f, 0}, {0.72f, 0}, {0.9f, 0},  {0.88f, 0}};
// Each direction has nine pictures, one for each place of a block: 1 to 9 to the right and 10 to
// 18 upwards.
constexpr int32_t firstPathToTheRight = 1, firstPathUpwards = 10;  // the numbers of their pictures

constexpr int32_t arenaIcon = 999;

class ServerListLineItem : public UIItem {
public:
    void ShowPath(int32_t picture, Vector2 position) {
        mPath->SetSprite(SpriteCollectionManager::GetSprite(Format("path_{0}", picture)));
        mPath->SetNativeSize();
        // Pictures count from 1 and the pivots from 0. The pivot lies on the left edge for a path
        // to the right and on the lower edge for one upwards, so the picture starts at the kingdom
        // the path comes from. Being a fraction of the size, it fits only the picture's native
        // proportions.
        Root()->SetPivot(linePivots[picture - 1]);
        Root()->SetAnchoredPosition(position);
    }

private:
    void OnBind(Binder& node) override { node("", mPath); }

    Ref<AdvancedImage> mPath;
};

class ServerListItem : public UIItem {
public:
    void ShowKingdom(const ServerListInfo& kingdom, Callback<int32_t> onClick) {
        const ServerListModelInfo& info = kingdom.ServerListModelInfo;
        const bool isArena = Systems().WorldMap()->DataRef().IsCrossArenaServer(info.Id);
        // A totem replaces the city's icon, but only while the feature is switched on and the
        // kingdom has chosen one.
        const bool hasTotem = Tuning().Switch.ItemSwitch.Totem && !info.TotemIcon.empty();
        const bool isSelf = User().CurrentServerId == info.Id;
        mKingdomId = info.Id;
        mOnClick = std::move(onClick);
        mCityIcon->SetActive(!hasTotem);
        mCityIcon->SetSprite(
            SpriteCollectionManager::GetSprite(Format("server_{0}", isArena ? arenaIcon : kingdom.CityIconIndex)));
        mTotemIcon->SetActive(hasTotem);
        if (hasTotem) mTotemIcon->SetHotImageId(info.TotemIcon);
        mNameText->SetText(AsTyped(kingdom.KingdomName()));
        mBattleTypeText->SetText(KindOfKingdom(info.Type));
        // A kingdom without a king shows the general word for none in place of a name. An arena
        // uses another text with the same argument.
        mKingNameText->SetText(
            Lang::GetString(isArena ? "crossArena_kingName" : "110025",  // "King: {0}"
                            AsTyped(info.KingName.empty() ? Lang::GetString(Lang::None) : info.KingName)));
        mHotMark->SetActive(info.Hot);
        mOwnMark->SetActive(isSelf);
        // The player's own kingdom never gets the battle mark, even when it is a target; it has
        // its own mark instead.
        mBattleMark->SetActive(
            !isSelf && Systems().Activity()->GetActivityThroneController().IsActivityThroneTargetKingdom(info.Id));
    }

private:
    // Types other than these two get an empty label rather than an error.
    static std::string KindOfKingdom(int32_t type) {
        switch (type) {
            case 0: return Lang::GetString("w10120");  // "Standard kingdom"
            case 1: return Lang::GetString("w10121");  // "War kingdom"
            default: return "";
        }
    }
    void OnBind(Binder& node) override {
        node("", [this] { mOnClick(mKingdomId); });
        node("ServerIconImage", mCityIcon);
        node("ServerTotemIcon", mTotemIcon);
        node("Texts/ServerNameText", mNameText);
        node("Texts/BattleTypeText", mBattleTypeText);
        node("Texts/KingNameText", mKingNameText);
        node("HotImage", mHotMark);
        node("HeadIconImage", mOwnMark);
        node("BattleIconImage", mBattleMark);
    }

    int32_t mKingdomId = 0;
    Callback<int32_t> mOnClick;
    Ref<AdvancedImage> mCityIcon;
    Ref<UIHotImage> mTotemIcon;
    Ref<StyledText> mNameText, mBattleTypeText, mKingNameText;
    Ref<Node> mHotMark, mOwnMark, mBattleMark;
};

WorldMapServerListController& AllKingdoms() { return Systems().WorldMap()->ServerListController(); }

}  // namespace

void ServerListView::Open() { UIManager::CreateActionBarView<ServerListView>()->ShowKingdoms(); }

void ServerListView::OnBind(Binder& node) {
    node("ScrollView", mScroll);
    mScroll->WheelStep = 0;  // it zooms
    node("ScrollView/Viewport/Content", mContent);
    node("ScrollView/Viewport/Content/LineItemRoot", mPaths);
    node("ScrollView/Viewport/Content/ServerItemRoot", mKingdoms);
    node("SearchButtonImage", &ServerListView::OnClickMoveToServer);
}

void ServerListView::ShowKingdoms() {
    // Counts whole blocks: a board of 18 cells has 6 to a side, which is 7200 units and 5760 after
    // the template's scale. The content's own size isn't scaled by the template, so it has to be
    // multiplied here.
    const float side = static_cast<float>(AllKingdoms().BoardCells() / 3 * blockSide) * boardScale;
    mContent->SetSize({side, side});
    // All cells are collected before any path is drawn, as a neighbour may come later in the list
    // than the kingdom itself.
    std::set<std::pair<int32_t, int32_t>> kingdomCells;
    for (const auto& [id, kingdom] : AllKingdoms().ServerListInfos) {
        const auto item = AddSubitemToNode<ServerListItem>(mKingdoms);
        item->Root()->SetAnchoredPosition(GetRealPoint({kingdom->X, kingdom->Y}));
        item->ShowKingdom(*kingdom, {this, &ServerListView::OnClickKingdom});
        kingdomCells.emplace(kingdom->X, kingdom->Y);
    }
    const auto addPath = [this](int32_t firstPicture, RapidVector2Int from) {
        // The picture depends on where the path starts. From cell (8, 9), which is place 2, the
        // path to the right is picture 1 + 2 = 3 and the one upwards 10 + 2 = 12.
        AddSubitemToNode<ServerListLineItem>(mPaths)->ShowPath(firstPicture + PlaceInBlock(from), GetRealPoint(from));
    };
    for (const auto& [x, y] : kingdomCells) {
        const RapidVector2Int from{x, y};
        // Looks only to the right and upwards. The neighbours to the left and below find this cell
        // themselves, so each pair is joined once.
        if (kingdomCells.contains({from.x + 1, from.y})) addPath(firstPathToTheRight, from);
        if (kingdomCells.contains({from.x, from.y + 1})) addPath(firstPathUpwards, from);
    }
    mContent->SetAnchoredPosition(BoardPositionFor(User().CurrentServerId));
    Timer::EveryFrame({this, &ServerListView::Zoom}).AddTo(Disposables());
}

// Takes the kingdom's scaled point away from the middle of the view. With a view 1000 wide, zoom 1
// and a point at x = 3280, the board goes to 500 - 3280 * 0.8 = -2124.
Vector2 ServerListView::BoardPositionFor(int32_t serverId) const {
    const Ptr<ServerListInfo> kingdom = AllKingdoms().GetServerInfoById(serverId);
    // An unknown kingdom leaves the board where it is.
    if (!kingdom) return mContent->AnchoredPosition();
    const float scale = boardScale * mContent->LocalScale().x;
    return mScroll->Viewport()->Size() * 0.5f - GetRealPoint({kingdom->X, kingdom->Y}) * scale;
}

void ServerListView::OnClickKingdom(int32_t serverId) {
    Systems().WorldMap()->EnterWorldWithCheck(serverId, WorldMapSpec::RELIC_CENTER_X, WorldMapSpec::RELIC_CENTER_Y);
    Close();
}

void ServerListView::OnClickMoveToServer() {
    // The alert also hands over coordinates, which mean nothing on this map and are ignored.
    const auto go = [this](int32_t serverId, int32_t, int32_t) {
        if (!AllKingdoms().CheckServerIdValid(serverId)) return ToastOf("server_not_exist");
        // A drag may still be rolling on; it would pull against the tween.
        mScroll->StopMovement();
        Tween::MoveAnchored(mContent, BoardPositionFor(serverId), 0.5)->SetEase(Ease::OutCubic);
    };
    MoveToAlertContent::Open(EnumMoveToAlertType::ServerList, {this, go});
}

// What lies in the middle of the view stays there.
void ServerListView::Zoom() {
    constexpr float minScale = 0.5f, maxScale = 1, scalePerPixel = 0.001f, scalePerNotch = 0.1f;
    if (!UIManager::AlertViewManager().IsEmpty()) return;  // the wheel turns what lies above
    const std::vector<Touch>& touches = Input::Touches();
    float change = Input::WheelMovement().y * scalePerNotch;
    // Two fingers zoom, so dragging is off meanwhile, or the board would move under them. As this
    // runs every frame, dragging returns once a finger is lifted, even if the zoom didn't change.
    mScroll->SetEnabled(touches.size() < 2);
    if (touches.size() >= 2) {
        // Works out the last frame's distance by taking back what each finger moved. Fingers now
        // 300 apart that were 200 apart give +100 pixels, which adds 0.1 to the scale.
        const Vector2 distance = touches[0].position - touches[1].position,
                      lastDistance = distance - (touches[0].movement - touches[1].movement);
        change += (distance.Length() - lastDistance.Length()) * scalePerPixel;
    }
    const float oldScale = mContent->LocalScale().x, scale = std::clamp(oldScale + change, minScale, maxScale);
    // Nothing moved, or the limit was already reached. Leaving here keeps the board's position
    // untouched, so drags and the search's tween go on undisturbed.
    if (scale == oldScale) return;
    const Vector2 middle = mScroll->Viewport()->Size() * 0.5f;
    mContent->SetLocalScale({scale, scale, 1});
    // The distance from the board's origin to the middle grows with the scale. With the middle at
    // 500, the board at -1500 and a zoom from 1 to 0.5, the distance of 2000 shrinks to 1000 and
    // the board moves to -500.
    mContent->SetAnchoredPosition(middle - (middle - mContent->AnchoredPosition()) * (scale / oldScale));
}
