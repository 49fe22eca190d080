/*
 * Puts the buildings, seats and decorations of a city into the scene and steers the camera among
 * them. The ground has to be ready first, because TryRenderLogic takes a building's position from
 * the ground's numbered nodes. One shared `focus` holds the running camera move or the wait for a
 * window, so a new focusing or the removal of the buildings can end the old one. Home and visited
 * cities share this code but differ in how a missing seat and the story book are treated.
 */
#include "scene/home/CityLayer.h"

#include <set>

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "engine/core/Sort.h"
#include "engine/time/Timer.h"
#include "engine/ui/PressMemory.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneContext.h"
#include "scene/ground/GroundLayer.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/core/UIManager.h"

namespace {
// Windows are numbered as they are made. 0: none is open.
int32_t LatestWindow() {
    const Ptr<UIView> page = UIManager::GetTopActionBarView(), alert = UIManager::AlertViewManager().VisibleTop();
    return std::max(page ? page->Sequence() : 0, alert ? alert->Sequence() : 0);
}
}  // namespace

CityLayer::CityLayer(SceneObjectContext& context, SceneType type) : StandaloneSceneLayer(context, type) {
    Train->SetSceneContext(context);
    HomePatrol->SetSceneContext(context);
}

void CityLayer::ForEachPlace(const OrderedMap<int32_t, Ref<BuildingModel>>& buildings,
                             const OrderedMap<int32_t, Ref<PosModel>>& seats, const CreatePlace& create) {
    // Buildings come first, those of highest priority at the front, then the seats left empty.
    // With buildings at 3 and 5 and seats 3, 4 and 5, the last call is for seat 4 with a null
    // building.
    std::vector<Ref<BuildingModel>> sorted = buildings.Values();
    SortBy(sorted, [](const auto& a, const auto& b) { return a->RenderPriorityValue > b->RenderPriorityValue; });
    std::set<int32_t> built;
    for (const Ref<BuildingModel>& building : sorted) {
        built.insert(building->Pos);
        create(building, seats.Get(building->Pos));
    }
    for (const auto& [pos, seat] : seats)
        if (!built.count(pos)) create(nullptr, seat);
}

void CityLayer::CreateGround() {
    // "m_node" and the number of a seat, or "home_toy_node_" and the type of a building that needs none.
    SceneContext.Layer<GroundLayer>()->CreateGroundEntity(GetSceneType(),
                                                          AssetBundleLocator::CreateWithFix("home/prefab/hometd"),
                                                          "HomeTD", {"m_node", "home_toy_node_"}, "BuildingNodes");
}

Ptr<Node> CityLayer::SeatNode(int32_t number) const {
    Ptr<GroundEntity> ground = SceneContext.Layer<GroundLayer>()->CurrentGround();
    // Null both before the ground is ready and when it lacks that node; TryRenderLogic treats the
    // two alike.
    return ground && ground->IsReady() ? ground->CurrentGround()->GetNode(number) : nullptr;
}

void CityLayer::TryRenderLogic(BuildingLogic& logic) {
    int32_t seat;
    EnumBuildingType type{};
    switch (logic.HomeThingType) {
        case EnumHomeThingType::Building:
            seat = logic.BModel()->Pos;
            type = logic.BModel()->Type;
            break;
        case EnumHomeThingType::BuildingBase: seat = logic.PModel->Pos; break;
        case EnumHomeThingType::SpeBuilding:
            type = logic.BModel()->Type;
            seat = static_cast<int32_t>(type);  // the number of its node
            break;
        default: Log::Error("Nobody knows what the entity {0} is", logic.Render()->Name()); return;
    }
    // Set before CreateRender, whose hook and logging may read it, and on each call, because
    // DestoryRender clears it.
    logic.BuildingType = type;
    Ptr<Node> node = SeatNode(seat);
    if (node != nullptr) return logic.CreateRender(node->Position(), seat);
    if (GetSceneType() == SceneType::Visit) return;  // a visited city may have places that this client's ground lacks
    // Outside a visit the building is still created, at the origin, and the error names its type
    // and seat.
    logic.CreateRender(Vector3::Zero, seat);
    Log::Error("The building {0} has no seat {1}", EnumText(type), seat);
}

// The callback depends on a camera move with `tweenAnim`: a jump doesn't call back, and neither
// does a building without a node or model.
void CityLayer::FocusBuilding(BuildingLogic& logic, bool tweenAnim, Callback<> callback) {
    CancelFocusBuilding();
    SceneContext.Layer<UIViewLayer>()->Inputfilter().FlippingProperty->InterruptFlipping();
    // If a window opens on the way, the building opens its own once that has closed.
    const auto arrive = [this, callback, before = LatestWindow()] {
        const auto goOn = [this, callback, before] {
            // Windows get rising numbers: if the latest was 7 at the start and one numbered 9
            // opened on the way, this waits until the latest is 7 or less again.
            if (LatestWindow() > before) return;
            // Ends the timer before the callback; the other way round, it would also end a
            // focusing that the callback has started.
            CancelFocusBuilding();
            callback();
        };
        if (LatestWindow() <= before) return callback();
        // The wait takes the place of the finished move in `focus`, so CancelFocusBuilding can end
        // it as well.
        focus = Timer::EveryFrame({this, goOn});
    };
    focus = logic.DoCameraFocus(CameraFocusType::JumpTo, tweenAnim, /*needReverse=*/false, arrive);
}

void CityLayer::ReleaseFocusBuilding(BuildingLogic& logic) {
    focus = logic.DoCameraFocus(CameraFocusType::EnterScene, /*tweenAnim=*/true, /*needReverse=*/false);
}

void CityLayer::FocusDefaultBuilding() {
    CancelFocusBuilding();
    Ptr<BuildingLogic> main = EntityMgr().TryGetEntity([](BuildingLogic& logic) {
        return logic.BModel() != nullptr && logic.BModel()->Type == EnumBuildingType::MAIN;
    });
    if (main) focus = main->DoCameraFocus(CameraFocusType::EnterScene, /*tweenAnim=*/false, /*needReverse=*/false);
}

Routine CityLayer::OnReturning(SceneType) {
    EntityMgr().Foreach([](BuildingLogic& logic) { logic.RegisterCollierIds(); });
    Train->RegisterCollierIds();
    FocusDefaultBuilding();  // the camera was set up anew
    return {};
}

void CityLayer::ListenToTouch(SingleTouchInputHandlerProperty& press) {
    press.OnNothingClick.AddListener({this, &CityLayer::OnNothingClick});
    press.OnTouchMove.AddListener(&UIViewLayer::HideHud);
}

void CityLayer::OnNothingClick() { UIViewLayer::HideHud(); }

void CityLayer::ShowBirthDayDecoration() {
    Ptr<GroundEntity> ground = SceneContext.Layer<GroundLayer>()->CurrentGround();
    if (!ground || !ground->ScenceDecoration()) return;
    if (Ptr<Node> cake = ground->ScenceDecoration()->FindDeep("dangao"); cake != nullptr) cake->SetActive(true);
    if (Ptr<Node> books = ground->ScenceDecoration()->FindDeep("shubao"); books != nullptr) books->SetActive(false);
}

void CityLayer::CreateDecorations() {
    Guard("the train", [&] { Train->CreateRender(EntityParent); });
    HomePatrol->CreateRender(EntityParent);
}

Routine CityLayer::ArriveInCity(SceneType from) {
    // The first lesson has music of its own.
    const bool isTaught = from == SceneType::Login && GuideProvider::IsInTutorial() && GuideProvider::IsInNewer();
    // Someone who returns from another scene gets the city's music even during the tutorial.
    if (Ptr<AudioSystem> audio = Systems().Audio(); audio != nullptr && !isTaught) audio->PlayBgm("m_city");
    HomePatrol->OnPostEnter();
    if (UIManager::IsInTransaction()) {
        co_await Wait::Frame();
        // The call starts the closing animation and returns its length, so the story book is dealt
        // with after it.
        co_await Wait::Seconds{UIManager::PlayExitTransactionAnimWithAutoClose()};
    }
    HideStoryBookFromGuests();
}

// Guests don't see the story book. At home, its detector shows it while its event runs.
void CityLayer::HideStoryBookFromGuests() {
    if (GetSceneType() == SceneType::Home) return;
    EntityMgr().Foreach([](BuildingLogic& logic) {
        if (logic.BModel() != nullptr && logic.BModel()->Type == EnumBuildingType::StroyBook) logic.DestoryRender();
    });
}

void CityLayer::ClearDecorations() {
    Train->Clear();
    HomePatrol->Clear();
}

void CityLayer::DestoryBuildingRender() {
    // The focus ends first, so that neither a move nor a waiting timer calls back for a building
    // that is gone. The parents go last, since buildings and decorations hang under them.
    CancelFocusBuilding();
    EntityMgr().Foreach([](BuildingLogic& logic) { logic.DestoryRender(); });
    ClearDecorations();
    DestroyParents();
}
