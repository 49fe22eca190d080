/*
 * Takes components through their life: waking, joining and leaving the stage's frame lists,
 * running routines, and letting go of references once destroyed. Refresh is the centre: it
 * compares the node's activity and the enabled flag with what was last reported, and calls the
 * hooks for the difference. Hooks may change or destroy the component, so flags and lists are
 * updated before a hook runs. A table shared by all classes links names to types.
 */
#include "engine/object/Component.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/LiveObjects.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/object/StageState.h"

struct ComponentRoutines {
    // Forgets those that have ended, each time their number has doubled: a start costs the same however many run.
    void Sweep() {
        // If none ends, sweeps come at sizes 1, 3, 7, 15: after one that leaves 3 running, sweepAt
        // is 2 * 3 + 1 = 7.
        if (running.size() < sweepAt) return;
        std::erase_if(running, [](const Routine& each) { return !each.IsRunning(); });
        std::erase_if(byKey, [](const auto& each) { return !each.second.IsRunning(); });
        sweepAt = 2 * running.size() + 1;
    }

    std::vector<Routine> running;
    std::unordered_map<std::string, Routine> byKey;
    size_t sweepAt = 1;
};

namespace {

// Clears the references and listeners that a dead component still holds, so that no reference cycle remains.
class Cutter final : public Fields {
    void Visit(const char*, const FieldType& type, void* member) override { Cut(type, member); }
    void Cut(const FieldType& type, void* member) {
        switch (type.kind) {
            case FieldType::Kind::Reference: type.setReference(member, nullptr); break;
            case FieldType::Kind::Listeners: type.clear(member); break;
            case FieldType::Kind::Record: type.list(member, *this); break;
            case FieldType::Kind::List:
                // Numbers and texts hold no object, so lists of them are not walked.
                if (type.element->kind == FieldType::Kind::Reference || type.element->kind == FieldType::Kind::Record)
                    for (size_t i = 0, n = type.count(member); i < n; ++i) Cut(*type.element, type.at(member, i));
                break;
            default: break;
        }
    }
};

// The stage's lists of the components that are called in every frame.
void VisitLists(const ComponentType& type, auto& stage, const auto& visit) {
    if (type.hooks & ComponentType::Update) visit(stage.updates);
    if (type.hooks & ComponentType::LateUpdate) visit(stage.lateUpdates);
    if (type.hooks & ComponentType::FixedUpdate) visit(stage.fixedUpdates);
}

Slot<std::vector<NamedComponent>> namedComponents;
int32_t lastInstanceId = 0;  // never reset within a process

}  // namespace

int32_t NextInstanceId() { return ++lastInstanceId; }

Component::Component() : instanceId(NextInstanceId()) {}
Component::~Component() = default;

const std::string& Component::Name() const {
    // The caller gets a reference, so even the empty name must outlive the call.
    static const std::string none;
    return node ? node->Name() : none;
}

void Component::SetActive(bool activate) {
    if (node) node->SetActive(activate);
}

void Component::SetEnabled(bool enable) {
    if (enabled == enable) return;
    enabled = enable;
    if (node) Refresh();
}

void Component::Refresh() {
    if (!IsAlive() || !node) return;
    // A hook may drop the last other reference to this component; this one keeps it valid until
    // the method returns.
    const Ref<Component> held = this;
    if (node->activeInTree && !woken) {
        // Set first, so that a Refresh from within OnWake doesn't wake it again.
        woken = true;
        Guard("a component's wake", [&] { OnWake(); });
        if (!IsAlive() || !node) return;
    }
    // Worked out only after OnWake, which may have changed it: if it calls SetEnabled(false),
    // wanted is false here, equals on, and OnEnable never runs.
    bool wanted = enabled && node->activeInTree;
    if (wanted == on) return;
    on = wanted;
    if (type->uiPart) node->TellUpwards(node);  // canvases list only what is on
    // The lists come before the hook: if OnEnable disables the component, the nested Refresh takes
    // it out again. Joining afterwards would leave it listed though off.
    if (on) {
        JoinFrames();
        Guard("a component's enabling", [&] { OnEnable(); });
    } else {
        LeaveFrames();
        Guard("a component's disabling", [&] { OnDisable(); });
    }
}

void Component::JoinFrames() {
    Stage::State& stage = Stage::Get();
    // Taken at the first enabling and kept, so a component that is turned off and on again is
    // added under its old number.
    if (!enableOrder) {
        enableOrder = stage.nextOrder;
        ++stage.nextOrder;
    }
    VisitLists(*type, stage, [this](auto& list) { list.Add(this, enableOrder); });
    // Without startAsked, one turned off and on before its start would be queued twice.
    if (started || startAsked) return;
    startAsked = true;
    stage.starts.push_back(this);
}

void Component::LeaveFrames() {
    VisitLists(*type, Stage::Get(), [this](auto& list) { list.Remove(this, enableOrder); });
}

// Reaches only what ListFields names; a reference kept in an unlisted member stays.
void Component::CutReferences() {
    Cutter cutter;
    Guard("cutting a component", [&] { ListFields(cutter); });
}

void Component::StartRoutine(Routine routine, const std::string& key) {
    if (!IsAlive() || !node || !node->activeInTree) return;
    if (!routines) routines = std::make_unique<ComponentRoutines>();
    if (!key.empty()) StopRoutine(key);
    routines->Sweep();
    // Listed before it starts: its first step may already stop or replace it.
    routines->running.push_back(routine);
    if (!key.empty()) routines->byKey[key] = routine;
    // Started through the parameter, not the list's entry: a first step that starts another
    // routine may make the vector move its entries.
    routine.Start();
}

void Component::StopRoutine(const std::string& key) {
    if (!routines) return;
    // Taken out of the map before it is stopped; its copy in running stays until a sweep finds it
    // ended.
    if (auto entry = routines->byKey.extract(key)) entry.mapped().Stop();
}

void Component::StopAllRoutines() {
    if (!routines) return;
    routines->byKey.clear();
    // The list is emptied first and the loop walks the old one, so routines started or stopped
    // meanwhile can't upset it.
    for (const Routine& each : std::exchange(routines->running, {})) each.Stop();
}

void ComponentTypes::Add(std::vector<NamedComponent> table) {
    namedComponents->insert(namedComponents->end(), table.begin(), table.end());
}

const ComponentType* ComponentTypes::Find(std::string_view name) {
    // If two tables use the same name, the one added first wins.
    for (const NamedComponent& each : *namedComponents)
        if (each.name == name) return each.type;
    return nullptr;
}

const char* ComponentTypes::NameOf(const ComponentType& type) {
    // Comparing addresses is enough, as ComponentTypeOf keeps a single object per class.
    for (const NamedComponent& each : *namedComponents)
        if (each.type == &type) return each.name;
    return nullptr;
}
