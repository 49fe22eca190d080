#include "city/buildings/BuildingSystem.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildEffectProvider.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/VisitBuildingController.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "net/NetSystem.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"
#include "ui/core/UIManager.h"

BuildingSystem::BuildingSystem(KelSystemManager& manager) : KelBaseSystem(manager) {
    dataParser = AddController<BuildingDataParser>(this);
    effectProvider = AddController<BuildEffectProvider>(this);
    dataProvider = AddController<BuildingDataProvider>(this);
    logicCtrl = AddController<BuildingLogicCtrl>(this);
    inputMgr = AddController<BuildingInputMgr>(this);
    visit = AddController<VisitBuildingController>(this);
}

void BuildingSystem::OnLoaded() {
    Ptr<SceneSystem> scene = Manager().Scene();
    if (!scene.WasSet()) return;
    scene->AddSceneStateAction(SceneType::Home, SceneStateType::PostExit, {this, &BuildingSystem::SendToBack});
    scene->AddSceneStateAction(SceneType::Home, SceneStateType::PreEnter, {this, &BuildingSystem::BringToFront});
}

bool BuildingSystem::OnInitialize(const SFSObject* data) {
    if (IsInitialized()) return true;
    dataProvider->InitPosModelDictFromConfig();
    bool hasBuildings = data && dataParser->ParsePushInit(*data);
    AnalyticsHelper::Instance().TriggerEventMainBuildingLevel(BaseLevel());
    return hasBuildings;
}

// ---- the server's data ----

bool BuildingDataParser::ParsePushInit(const SFSObject& data) {
    SFSArray buildings = data.GetSFSArray("building");
    if (buildings) InitBuildingData(buildings);
    if (SFSObject user = data.GetSFSObject("user")) {
        InitUnlockPositionData(user.EnsureGetUtfString("openedPos"));
        InitBuyPositionData(user.EnsureGetUtfString("openedBuyPos"));
        user.Read("buyPosNeedToolNum", ParentSystem.DataProvider().UnlockSeatNeedItemCount);
    }
    if (SFSObject levels = data.GetSFSObject("init_build")) InitBuildingUnlockData(levels);
    if (SFSArray manual = data.GetSFSArray("mb_unlock_behave")) {
        std::vector<BuildManualModel>& entries = ParentSystem.DataProvider().BuildManualDict;
        entries.clear();
        for (const SFSValue& each : manual) {
            if (each.Type() != SFSType::Object) continue;
            SFSObject entry = each.As<SFSObject>();
            entries.push_back({entry.EnsureGetInt("lv"), entry.EnsureGetUtfString("unlock")});
        }
    }
    return bool(buildings);
}

void BuildingDataParser::InitBuildingData(const SFSArray& buildings) {
    constexpr int32_t maxPosition = 1000;
    BuildingDataProvider& data = ParentSystem.DataProvider();
    for (const SFSValue& each : buildings) {
        if (each.Type() != SFSType::Object) continue;
        SFSObject building = each.As<SFSObject>();
        std::optional<int32_t> id = ParseNumber<int32_t>(building.EnsureGetUtfString("itemId"));
        if (!id) {
            Log::Error("a building without a kind: {0}", building.EnsureGetUtfString("uuid"));
            continue;
        }
        auto type = static_cast<EnumBuildingType>(*id);
        int32_t pos = building.EnsureGetInt("pos");
        bool isPacked = pos > maxPosition || pos == -1 ||
                        building.EnsureGetInt("opType") == static_cast<int32_t>(EnumServerOpType::PACKED);
        Ref<BuildingModel> model =
            isPacked ? data.EnsureGetPackedBuildingModel(building.EnsureGetUtfString("uuid"), type)
                     : data.EnsureGetValidBuildingModel(BuildingModel::GetBuildingKey(type, pos), type);
        model->ParseData(building);
        if (type == EnumBuildingType::MAIN) data.BaseLevel.SetValue(model->Level);
        data.UpdateBuildMaxLevelDictWhenAddBuild(*model);
    }
}

// Ids of the rows that unlock seats.
void BuildingDataParser::InitUnlockPositionData(const std::string& openedPos) {
    for (int32_t id : ParseNumbers(openedPos, ',')) {
        auto unlock = Position_UnlockConfig::GetDataById(id);
        auto line = unlock.WasSet() ? PositionConfig::GetDataById(unlock->PositionItemId()) : nullptr;
        if (!line.WasSet() || Need_Buy_TilesConfig::IsPositionNeedBuy(line->Position)) continue;
        if (Ptr<PosModel> seat = ParentSystem.DataProvider().GetPosModel(line->Position); seat.WasSet()) seat->Open();
    }
}

// Seats.
void BuildingDataParser::InitBuyPositionData(const std::string& openedBuyPos) {
    for (int32_t pos : ParseNumbers(openedBuyPos, ';'))
        if (Ptr<PosModel> seat = ParentSystem.DataProvider().GetPosModel(pos); seat.WasSet()) seat->Open();
}

void BuildingDataParser::InitBuildingUnlockData(const SFSObject& levels) {
    auto& unlocks = ParentSystem.DataProvider().UnlockData;
    unlocks.Clear();
    for (const SFSValue& each : levels) {
        std::optional<int32_t> type = ParseNumber<int32_t>(each.Key());
        std::vector<int32_t> numbers = ParseNumbers(each.ToUtfString(), ';');
        if (type && numbers.size() >= 2) unlocks.Set(static_cast<EnumBuildingType>(*type), numbers[1]);
    }
}

void BuildingDataParser::AddPushCommandHandler() {
    Systems()
        .Net()
        ->SFS()
        .AddPushCommandHandler("push.building.buff", {this, &BuildingDataParser::HandleBuildingBuffPush})
        .AddTo(Disposables());
}

void BuildingDataParser::HandleBuildingBuffPush(const SFSObject& data) {
    if (data.ContainsKey("uuid"))
        ParentSystem.DataProvider().UpdateResBuildingBuffActiveTime(data.EnsureGetUtfString("uuid"),
                                                                    data.EnsureGetLong("effectTime"));
}

Ref<BuildingModel> BuildingDataParser::ParseNewBuilding(const SFSObject& data) {
    auto type = static_cast<EnumBuildingType>(data.EnsureGetUtfStringAsInt("itemId", 0));
    Ref<BuildingModel> model = ParentSystem.DataProvider().EnsureGetValidBuildingModel(
        BuildingModel::GetBuildingKey(type, data.EnsureGetInt("pos")), type);
    model->ParseData(data);
    ParentSystem.DataProvider().UpdateBuildMaxLevelDictWhenAddBuild(*model);
    return model;
}

// ---- what stands in the scene ----

Ptr<HomeLayer> BuildingLogicCtrl::Home() const {
    Ptr<SceneSystem> scene = ParentSystem.Manager().Scene();
    return scene.WasSet() ? scene->SceneContext().Layer<HomeLayer>() : nullptr;
}

Ptr<BuildingLogic> BuildingLogicCtrl::Find(const std::function<bool(BuildingLogic&)>& matches) const {
    Ptr<HomeLayer> home = Home();
    return home.WasSet() ? home->EntityMgr().TryGetEntity(matches) : nullptr;
}

Ptr<BuildingLogic> BuildingLogicCtrl::CreateNormalBuilding(const Ref<BuildingModel>& model) {
    Ptr<HomeLayer> home = Home();
    if (!home.WasSet()) return nullptr;
    if (Ptr<BuildingLogic> standing = GetBuildingLogicByUuid(model->UUID); standing.WasSet()) return standing;
    Ref<BuildingLogic> logic = home->EntityMgr().CreateEntity();
    logic->AttachModel(model);
    return logic;
}

Ptr<BuildingLogic> BuildingLogicCtrl::CreateBuildingBase(const Ref<PosModel>& seat) {
    Ptr<HomeLayer> home = Home();
    if (!home.WasSet()) return nullptr;
    Ref<BuildingLogic> logic = home->EntityMgr().CreateEntity();
    logic->HomeThingType = EnumHomeThingType::BuildingBase;
    logic->PModel = seat;
    return logic;
}

Ptr<BuildingLogic> BuildingLogicCtrl::CreateSpeBuilding(const Ref<BuildingModel>& model) {
    Ptr<HomeLayer> home = Home();
    if (!home.WasSet() || !createdSpeBuildings.insert(model->Type).second) return nullptr;
    Ref<BuildingLogic> logic = home->EntityMgr().CreateEntity();
    logic->HomeThingType = EnumHomeThingType::SpeBuilding;
    logic->PModel = Make<PosModel>();
    return logic;
}

Ptr<BuildingLogic> BuildingLogicCtrl::GetBuildingLogicByPos(int32_t pos) const {
    return Find([&](BuildingLogic& logic) {
        return (logic.BModel().WasSet() && logic.BModel()->Pos == pos) ||
               (logic.PModel.WasSet() && logic.PModel->Pos == pos);
    });
}

Ptr<BuildingLogic> BuildingLogicCtrl::GetBuildingLogicByBuildKey(int32_t buildingKey) const {
    return Find(
        [&](BuildingLogic& logic) { return logic.BModel().WasSet() && logic.BModel()->BuildingKey == buildingKey; });
}

Ptr<BuildingLogic> BuildingLogicCtrl::GetBuildingLogicByUuid(const std::string& uuid) const {
    if (uuid.empty()) return nullptr;
    return Find([&](BuildingLogic& logic) { return logic.BModel().WasSet() && logic.BModel()->UUID == uuid; });
}

Ptr<BuildingLogic> BuildingLogicCtrl::GetBuildingLogicByModel(const BuildingModel& model) const {
    return Find([&](BuildingLogic& logic) { return logic.BModel().Raw() == &model; });
}

Ptr<BuildingLogic> BuildingLogicCtrl::GetBuildingLogicByBuildingType(EnumBuildingType type) const {
    return Find([&](BuildingLogic& logic) { return logic.BModel().WasSet() && logic.BModel()->Type == type; });
}

void BuildingLogicCtrl::ChangeShowPlane(int32_t planeType) {
    Ref<BuildingLogic> plane = GetBuildingLogicByBuildingType(EnumBuildingType::AirPlane);
    if (!plane.WasSet()) return;
    plane->BuildingSkin = BuildingUtils::GetPlaneSkin(planeType);
    plane->SwitchDisplayState(EnumBuildingDisplayState::Normal);
}

void BuildingLogicCtrl::ChangeCrazyRobotDisplay() {
    Ref<BuildingLogic> robot = GetBuildingLogicByBuildingType(EnumBuildingType::CrazyRobot);
    if (robot.WasSet()) robot->SwitchDisplayState(EnumBuildingDisplayState::Normal);
}

void BuildingLogicCtrl::DisplaySpeBuilding(const Ref<BuildingModel>& model, bool show) {
    Ref<BuildingLogic> logic = CreateSpeBuilding(model);
    if (!logic.WasSet()) return;
    logic->AttachModel(model);
    if (show && Home()->EntityParent) Home()->TryRenderLogic(*logic);
}

void BuildingLogicCtrl::DestroyLogic(const BuildingModel& model) {
    Ref<BuildingLogic> logic = GetBuildingLogicByModel(model);
    if (!logic.WasSet()) return;
    Home()->EntityMgr().RemoveEntity(logic);
    logic->DestoryRender();
}

void BuildingLogicCtrl::TriggerDetectorDecideImmediately(const std::string& uuid) {
    if (Ptr<BuildingLogic> logic = GetBuildingLogicByUuid(uuid); logic.WasSet()) logic->TriggerTickJobTick();
}

void BuildingLogicCtrl::TriggerDetectorDecideImmediately(EnumBuildingType type) {
    if (Ptr<HomeLayer> home = Home(); home.WasSet())
        home->EntityMgr().Foreach([&](BuildingLogic& logic) {
            if (logic.BModel().WasSet() && logic.BModel()->Type == type) logic.TriggerTickJobTick();
        });
}

// ---- selection ----

void BuildingInputMgr::OnLoaded() {
    MessageBroker::Receive<UIMgrMsg>({this,
                                      [this](const UIMgrMsg& message) {
                                          if (message.Msg == UIMgrMsg::MSG_ActionBarViewCreated) OnUnSelect();
                                      }})
        .AddTo(Disposables());
}

void BuildingInputMgr::OnPickupEvent(const Ref<BuildingLogic>& building) {
    if (building->HomeThingType == EnumHomeThingType::BuildingBase) return OnUnSelect();
    if (building == selected) return;
    if (selected) selected->ChangeInput(EnumBuildingInputType::PreUnSelected);
    building->ChangeInput(EnumBuildingInputType::PreSelected);
    if (!building->MayBeSelected()) return;
    if (selected) selected->ChangeInput(EnumBuildingInputType::UnSelected);
    selected = building;
    building->ChangeInput(EnumBuildingInputType::Selected);
}

void BuildingInputMgr::OnUnSelect() {
    if (Ref<BuildingLogic> old = std::exchange(selected, nullptr)) old->ChangeInput(EnumBuildingInputType::UnSelected);
}
