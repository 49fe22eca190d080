/*
 * Keeps the groups of tasks and boxes, works out their texts, states and bar positions, and sends
 * the claims. GetViewData fills Groups, and the callbacks of the two claims mark the task or box
 * in it. Each of these then calls TellChanged, which sets the bulb and tells the listeners of
 * GroupsChanged. Boxes open by the number of finished tasks in their group, whether or not the
 * rewards of those tasks were claimed.
 */
#include "activities/tasks/cultivatedrag/ActivityCultivateDrag.h"

#include "activities/tasks/cultivatedrag/ActivityCultivateDragView.h"
#include "app/localization/Lang.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSpec.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/combat/PlaneTables.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "progression/quests/jumps/ActivityTaskTypes.h"
#include "progression/quests/jumps/QuestSubjects.h"
#include "ui/controls/BarFill.h"

namespace CultivateDrag {

ACTIVITY_MAKER(ActivityCultivateDrag, ActivityCultivateDragView)

namespace {

// A decoration can be given as an item or as a skin, and the id decides which. The ItemInfo is
// made just to ask for its name.
std::string NameOfDecoration(const std::string& param) {
    const int32_t id = TypeExtension::ToInt(param);
    return ItemSpec::IsItemGoods(id) ? Make<ItemInfo>(id, 0)->Name() : QuestSubjects::Skin(param);
}

// Planes are looked up first, so an id found in both tables is read as a plane. An id found in
// neither gives an empty name.
std::string NameOfPlaneOrPilot(const std::string& param) {
    const int32_t id = TypeExtension::ToInt(param);
    if (const auto plane = Air_Force_PlaneConfig::GetDataById(id)) return Lang::GetString(plane->Name);
    const auto pilot = PilotConfig::GetDataById(id);
    return pilot ? Lang::GetString(pilot->Name) : "";
}

// The parameter is a bare id, and the type of the task tells which kind of thing it names. A new
// type that has a ParamStr needs a case here, or its name stays blank in the text.
std::string NameOfSubject(ActivitySevendayTrainGotoType type, const std::string& param) {
    using enum ActivitySevendayTrainGotoType;
    // clang-format off
    switch (type) {
        case ROBOT_WEAPON_LEVEL_UP: case SPEC_ROBOT_WEAPON_LEVEL_UP: case ROBOT_WEAPON_REMAKE:
        case SPEC_ROBOT_REACH_LEVEL:
            return QuestSubjects::Robot(param);
        case HERO_LEVEL_UP: case SPEC_HERO_LEVEL_UP: case HERO_STAR_UP: case SPEC_HERO_STAR_UP: case HERO_SKILL_UP:
        case SPEC_HERO_SKILL_UP: case SPEC_HERO_REACH_LEVEL: case SPEC_HERO_REACH_TALENT:
            return QuestSubjects::Hero(param);
        case CITY_BORDER_LEVEL_UP: case SPEC_CITY_BORDER_LEVEL_UP: case CITY_BORDER_COMPOSE:
        case SPEC_CITY_BORDER_ACTIVE: case SPEC_BORDER_REACH_LEVEL:
            return NameOfDecoration(param);
        case PLANE_LEVEL_UP: case SPEC_PLANE_LEVEL_UP: case PLANE_INSTALL_DRIVER: case SPEC_PLANE_INSTALL_DRIVER:
        case PLANE_INSTALL_CHIP: case SPEC_PLANE_INSTALL_CHIP: case PLANE_EQUIP_LEVEL_UP: case PLANE_INSTALL_EQUIP:
        case SPEC_PLANE_INSTALL_EQUIP: case SPEC_PLANE_REACH_LEVEL: case SPEC_PLANE_DRIVER:
            return NameOfPlaneOrPilot(param);
        default: return "";
    }
    // clang-format on
}

}  // namespace

// ---- a task ----

void CultivateDragTaskModel::ParseFrom(const SFSObject& data) {
    data.Take("id", TaskId).Take("type", TaskType).Take("des", LangId).Take("con", ParamStr);
    data.Take("g_c", Target).Take("f_c", Progress).Take("r", Received);
    Rwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

void CultivateDragTaskModel::Go() const { GoToTaskOfType(TaskType); }

std::string CultivateDragTaskModel::AdapterTips() const {
    const std::string text = Lang::GetString(LangId);
    // With a Target of 10 and no ParamStr, {0} becomes 10. With a ParamStr, {0} becomes the name
    // and {1} becomes 10.
    return ParamStr.empty() ? Format(text, Target) : Format(text, NameOfSubject(TaskType, ParamStr), Target);
}

std::string CultivateDragTaskModel::AdapterProgressValue() const {
    // Progress may go past the goal: 12 of 10 is shown as "10/10".
    return Format("{0}/{1}", std::min(Progress, Target), Target);
}

EnumActivityRewardItemStatusType CultivateDragTaskModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    // Received must be asked first, because a claimed task has also reached its goal and would
    // look claimable again. Then 9 of 10 gives EnableType, and 10 of 10 gives GetType.
    if (Received) return HasGetType;
    return Progress < Target ? EnableType : GetType;
}

// ---- boxes and groups ----

void CultivateDragBigRwdModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("num", Target).Take("r", Received);
    Rwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

void CultivateDragModel::ParseFrom(const SFSObject& data) {
    data.Take("type", Type).Take("des", Name).Take("t_c", FinishedTaskCount);
    data.Take("a_u_l", BigRwds).Take("t_l", Tasks);
}

bool CultivateDragModel::HasRedPoint() const {
    // A box counts as soon as its goal is reached: with 5 finished tasks, an unclaimed box with a
    // Target of 5 lights the dot.
    const auto canOpen = [this](const auto& box) { return !box->Received && box->Target <= FinishedTaskCount; };
    return std::ranges::any_of(BigRwds, canOpen) || std::ranges::any_of(Tasks, &CultivateDragTaskModel::CanReceive);
}

// Takes the last in the order of the reply, as nothing here sorts the boxes. Null if the group has
// none.
Ref<CultivateDragBigRwdModel> CultivateDragModel::FinalRwd() const {
    return BigRwds.empty() ? nullptr : BigRwds.back();
}

// The last box is at the end of the bar. Each other one is in the middle of its part.
double CultivateDragModel::PlaceOfBox(size_t index) const {
    const size_t parts = BigRwds.size() - 1;
    return index < parts ? (static_cast<double>(index) + 0.5) / parts : 1;
}

// Up to the first box the bar rises with each task, and then only from box to box.
double CultivateDragModel::Fill() const {
    if (BigRwds.empty()) return 0;
    // The point at zero gives the stretch before the first box its start. With goals 4, 8 and 12
    // the boxes stand at 0.25, 0.75 and 1: 2 finished tasks fill 0.125, 5 stay at 0.25, and 8
    // reach 0.75.
    std::vector<BarFill::Point> points{{0, 0}};
    for (size_t i = 0; i < BigRwds.size(); ++i)
        points.push_back({static_cast<double>(BigRwds[i]->Target), PlaceOfBox(i)});
    return FinishedTaskCount < BigRwds.front()->Target ? BarFill::Between(FinishedTaskCount, points)
                                                       : BarFill::Steps(FinishedTaskCount, points);
}

// ---- the event ----

std::string ActivityCultivateDrag::GetTipStr() { return Lang::GetString(165792); }  // "Each finished task has a..."

void ActivityCultivateDrag::OnAddPushCommandHandler() { AddNewsHandler("push.cultivate.drag.reward"); }

void ActivityCultivateDrag::GetViewData() {
    const auto onPanel = [this](const SFSObject& reply) {
        reply.Take("all", Groups);
        TellChanged();
    };
    Request("cultivate.drag.panel").Loading().Send({this, onPanel});
}

namespace {

// Marks what was claimed: a task by its id, a box by its goal.
template <class MODEL>
void MarkReceived(const RefList<MODEL>& models, int32_t MODEL::* key, int32_t value) {
    for (const Ref<MODEL>& model : models)
        if ((*model).*key == value) model->Received = true;
}

}  // namespace

void ActivityCultivateDrag::GetTaskRwd(int32_t type, int32_t id) {
    // Keeps the numbers, not the models, because a panel reply may replace Groups before the claim
    // is answered. If the task is gone by then, nothing is marked.
    const auto onClaimed = [this, type, id] {
        for (const Ref<CultivateDragModel>& group : Groups)
            if (group->Type == type) MarkReceived(group->Tasks, &CultivateDragTaskModel::TaskId, id);
        TellChanged();
    };
    Request("cultivate.drag.task.reward")
        .PutInt("type", type)
        .PutInt("id", id)
        .Waiting()
        .Send(Rewarding("ra", {this, onClaimed}, EnumRewardAlertType::ShowRewardList));
}

// The goal stands for the box both in the request and in the marking afterwards, so `num` must be
// the Target of the box and not its Id or place.
void ActivityCultivateDrag::GetTaskBigRwd(int32_t type, int32_t num) {
    const auto onClaimed = [this, type, num] {
        for (const Ref<CultivateDragModel>& group : Groups)
            if (group->Type == type) MarkReceived(group->BigRwds, &CultivateDragBigRwdModel::Target, num);
        TellChanged();
    };
    Request("cultivate.drag.allup.reward")
        .PutInt("type", type)
        .PutInt("num", num)
        .Waiting()
        .Send(Rewarding("ra", {this, onClaimed}, EnumRewardAlertType::ShowRewardList));
}

void ActivityCultivateDrag::TellChanged() {
    // One claimable task or box in one of the groups is enough to light the bulb.
    Info.Bulb.SetValue(std::ranges::any_of(Groups, &CultivateDragModel::HasRedPoint));
    GroupsChanged.OnNext();
}

}  // namespace CultivateDrag
