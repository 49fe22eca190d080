/*
 * Draws the maze as a scrolling ground of road cells with a marker among them, and turns taps into
 * moves. Positions and buildings are read from the activity's MazeMapController, and taps go back
 * to it through MoveToRoad. Its Finished signal leaves the page and its Teleported signal scrolls
 * to the marker. The marker is placed anew each frame, while the view is centred on it just after
 * opening and after a teleport. Roads are added before the marker, whose place among its siblings
 * is counted in roads.
 */
#include "activities/battles/maze/RTSMazeMap.h"

#include "activities/battles/maze/MazeMapController.h"
#include "activities/battles/maze/RTSMazeActivity.h"
#include "activities/battles/maze/RTSMazeAlerts.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/ActivityUIControl.h"
#include "app/specs/GameHelpSpec.h"
#include "engine/time/Timer.h"
#include "engine/ui/controls/ScrollArea.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace Maze {

namespace {

// A building on a road. A tap sends the marker there; MazeMapController::TouchBuild decides what happens then.
class RTSMazeBuild : public UIItem {
public:
    // Hides the whole item if the road has no building or the type isn't in the table, so a new
    // type needs a row here before it can appear.
    void SetData(const MazeMapBuildModel& build) {
        using enum EnumMazeMapBuildType;
        static constexpr struct {
            EnumMazeMapBuildType type;
            const char* icon;  // none: the building's own
        } kinds[] = {{RTSBuild, "rts_maze_build_rts"},
                     {BaoXiang, "rts_maze_build_baoxiang"},
                     {Blood, "rts_maze_build_blood"},
                     {ChuanSong, "rts_maze_build_chuansong"},
                     {DiaoXiang_1, nullptr},
                     {DiaoXiang_2, nullptr},
                     {Event, nullptr}};
        const auto kind = std::ranges::find(kinds, build.BuildType(), [](const auto& each) { return each.type; });
        Root()->SetActive(build.HasBuild() && kind != std::end(kinds));
        // Past this return, kind points into the table and may be dereferenced.
        if (!Root()->IsActive()) return;
        const std::string_view ownIcon = build.ConfigLine ? build.ConfigLine->Icon : "";
        mIcon->SetHotImageId(std::string(kind->icon ? kind->icon : ownIcon));
        // The level is read from the config line, so the badge needs that line as well as the
        // right type.
        const bool hasLevel = kind->type == RTSBuild && build.ConfigLine;
        mLevelBadge->SetActive(hasLevel);
        if (hasLevel) mLevel->SetText(std::to_string(build.ConfigLine->Level));
    }

private:
    void OnBind(Binder& node) override { node("Icon", mIcon)("CCSprite", mLevelBadge)("CCSprite/mLblLevel", mLevel); }
    Ref<UIHotImage> mIcon;
    Ref<Node> mLevelBadge;
    Ref<StyledText> mLevel;
};

class RTSMazeMapCell : public UIItem {
public:
    // Meant to run once per cell, as in ShowRoads: each call adds a subscription that lasts as
    // long as the cell's disposables.
    void SetData(const Ref<MazeMapRoadModel>& road, const Ref<MazeMapController>& maze) {
        mRoad = road;
        mMaze = maze;
        SetPosition(road->Position);
        // The type's number is part of the picture's name: type 2 shows rts_maze_bg_2. Renumbering
        // the enum would change the ground.
        mBase->SetHotImageId(Format("rts_maze_bg_{0}", static_cast<int32_t>(road->RoadType)));
        mPlinth->SetActive(road->RoadType == EnumMazeMapRoadType::Base);
        road->BuildMode->BuildChangeObserver.Subscribe({this, &RTSMazeMapCell::RefreshBuildView}).AddTo(Disposables());
        // Draws the building as it stands now, without waiting for a change.
        RefreshBuildView();
    }

private:
    void OnBind(Binder& node) override {
        node("Base", mBase)("BuildNode/Plinth", mPlinth)("BuildNode/Build", mBuilding);
        // Two rectangles within the ground's diamond: the corners around it belong to the neighbours.
        node("TouchNode/Touch{0}", mTouches, 2, [this](int32_t) { OnClick(); });
        // A tap on the building's picture counts as a tap on its road.
        node("BuildNode/Build/Icon", &RTSMazeMapCell::OnClick);
    }
    void RefreshBuildView() { mBuilding->SetData(*mRoad->BuildMode); }
    void OnClick() { mMaze->MoveToRoad(*mRoad); }

    Ref<UIHotImage> mBase;
    Ref<Node> mPlinth;
    Ref<RTSMazeBuild> mBuilding;
    RefList<Node> mTouches;
    Ref<MazeMapRoadModel> mRoad;
    Ref<MazeMapController> mMaze;
};

// Adds nothing to UIItem; it gives the marker a class to be created by, and RTSMazeMap moves it
// from outside.
class RTSMazeMapSelf : public UIItem {};

}  // namespace

RTSMazeMap::RTSMazeMap() : mActivity(GetActivity<RTSMazeActivity>()) {}

void RTSMazeMap::Open() { UIManager::CreateActionBarView<RTSMazeMap>(ViewLayer::ActionBarView, /*isFullScreen=*/true); }

void RTSMazeMap::OnCreateProvider() {
    // A map id without a row gives an empty title.
    const auto map = Rts_Maze_MapConfig::GetDataById(mActivity->MapController->MapModel.MapId);
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, map ? Lang::GetString(map->Name) : "");
}

void RTSMazeMap::OnBind(Binder& node) {
    node("Map", mMapScroll)("Map/Viewport/Content", mMapContent);
    node("Buttons/HeroButton", &RTSMazeMap::OnHeroes);
    node("Buttons/BuffButton", &RTSMazeMap::OnBuffs);
    node("Buttons/ResetButton", &RTSMazeMap::OnRestart);
}

void RTSMazeMap::OnInitializeComponent() {
    MazeMapController& maze = *mActivity->MapController;
    // Tied to the closing of the view and not to OnKeyBack, which a battle passes by.
    OnViewClosed.AddListener({mActivity->MapController, &MazeMapController::Clear});
    // The controller belongs to the activity, not to this page, so both subscriptions are put
    // among the page's own disposables.
    maze.Finished.Subscribe({this, [this] { OnKeyBack(); }}).AddTo(Disposables());
    maze.Teleported.Subscribe({this, &RTSMazeMap::FocusMarker}).AddTo(Disposables());
    ShowRoads();
    if (!maze.CurrentRoadModel) return;  // the map's table names no road as its start
    mMarker = AddSubitemToNode<RTSMazeMapSelf>(mMapContent);
    // Places the marker at once, ahead of the first tick of the timer.
    MoveMarker();
    Timer::EveryFrame({this, &RTSMazeMap::MoveMarker}).AddTo(Disposables());
    Timer::NextFrame({this, &RTSMazeMap::FocusMarker}).AddTo(Disposables());  // its window has a size by then
}

void RTSMazeMap::OnCLickedHelpItem() { GameHelpSpec::ShowHelpTips(mActivity->GetTipStr()); }

// ---- the ground ----

// Each row hides the feet of the one behind it.
void RTSMazeMap::ShowRoads() {
    const Ref<MazeMapController> maze = mActivity->MapController;
    // FocusMarker works out its scroll range from this size.
    mMapContent->SetSize(maze->MapModel.MapSize);
    // The order of the models is the drawing order, later roads over earlier ones, and MoveMarker
    // relies on it too.
    for (const Ref<MazeMapRoadModel>& road : maze->MapModel.RoadModels)
        AddSubitemToNode<RTSMazeMapCell>(mMapContent)->SetData(road, maze);
}

void RTSMazeMap::MoveMarker() {
    const MazeMapController& maze = *mActivity->MapController;
    mMarker->SetPosition(maze.Position);
    // With DrawnAbove at 4 the marker gets index 5: roads 0 to 4 lie beneath it and the later ones
    // cover it.
    mMarker->Root()->SetSiblingIndex(maze.DrawnAbove + 1);  // its siblings are the roads, in their order
}

// Positions on the map go down from 0, but the scroll area counts from the bottom up.
void RTSMazeMap::FocusMarker() {
    const Vector2 window = mMapScroll->Viewport()->Size(), room = mMapContent->Size() - window;
    // Position is the cell's upper left corner, so its middle lies half a cell to the right and
    // half a cell down, which is negative here.
    const Vector2 middle = mActivity->MapController->Position + MazeMapModel::CellSize * Vector2(0.5f, -0.5f);
    // Turns an offset into a scroll share from 0 to 1. With a map 1000 wide and a window of 400
    // the range is 600: a middle at 500 gives (500 - 200) / 600 = 0.5, and one at 100 gives less
    // than 0 and is held at the edge. A map no larger than the window has no range to divide by,
    // so it gets 0.5.
    const auto shareOf = [](float offset, float range) {
        return range > 0 ? std::clamp(offset / range, 0.0f, 1.0f) : 0.5f;
    };
    // Adding the map's height turns y around: for a height of 800, a window of 400 and a middle at
    // -300, the offset is 800 - 300 - 200 = 300, and 300 of 400 is 0.75.
    mMapScroll->SetNormalizedPosition({shareOf(middle.x - window.x * 0.5f, room.x),
                                       shareOf(mMapContent->Size().y + middle.y - window.y * 0.5f, room.y)});
}

// ---- what he does ----

void RTSMazeMap::OnHeroes() { OpenAlert<RTSMazeHeroPoolView>(); }

void RTSMazeMap::OnBuffs() {
    // "You have found no strengths yet. Chests have them."
    if (mActivity->MapController->Rts->BuffDatas.empty()) return ToastOf("secret_exploration_25");
    OpenAlert<RTSMazeBuffView>();
}

void RTSMazeMap::OnRestart() {
    // The page is left in the command's callback, not at the tap; closing it then clears the
    // controller.
    mActivity->SendRTSMazeResetMapCommand({this, [this] { OnKeyBack(); }});
}

// Also reopens the event's page. A battle closes the map without calling this.
bool RTSMazeMap::OnKeyBack() {
    UIActionBarBaseView::OnKeyBack();
    // If the event can't be shown by now, the default page of its group opens in its place.
    if (mActivity->CanShow())
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeRTSMaze);
    else
        Systems().Activity()->UIControl().ShowDefaultView(EnumActivityDisplayGroup::RTS);
    return true;
}

}  // namespace Maze
