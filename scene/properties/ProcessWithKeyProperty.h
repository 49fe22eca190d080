#pragma once
// The routines of one owner on somebody's component: each under a key, or several in a row. They end with either of the
// two; a component that is off starts none.
//
//   processes->SetProcessAndCall(unit->Routines, 3, Fire(target), true);       what runs under 3 is stopped first
//   processes->OnProcessCall(unit->Routines, {Burn(), Smoke()});

#include <optional>

#include "engine/core/SafeAction.h"
#include "engine/object/Component.h"

class ProcessWithKeyProperty : public Counted {
public:
    ~ProcessWithKeyProperty() override { StopAllProcess(); }

    SafeAction<> OnProcessEnd;  // after each run that came to its end

    // Without `removeLast` what runs under the key goes on beside it.
    void SetProcessAndCall(Ptr<Component> runner, int32_t key, Routine routine, bool removeLast);
    void OnProcessCall(Ptr<Component> runner, std::vector<Routine> routines);

    void StopProcess(std::optional<int32_t> key = {});  // without a key: those in a row
    void StopAllProcess();
    void Clear();

private:
    struct Running {
        std::optional<int32_t> key;
        Routine routine;
    };
    void Start(Ptr<Component> runner, std::optional<int32_t> key, std::vector<Routine> routines);
    Routine Run(std::vector<Routine> routines);

    std::vector<Running> running;
};

enum class ActionMode { Immediately = 0, Continuously = 1 };

// Which action of a unit's ability, weapon, projectile or effect is in progress. A type's first value stands for none.
template <class EnumType>
class ActionProperty final : public ProcessWithKeyProperty {
public:
    EnumType LastActionType{}, CurrentActionType{};

    void OnMade() override { OnProcessEnd.AddListener(Callback<>(this, &ActionProperty::OnCallEnd)); }
    void SetActionType(EnumType type) { LastActionType = std::exchange(CurrentActionType, type); }
    void OnCallEnd() { CurrentActionType = {}; }
    void Clear() {
        ProcessWithKeyProperty::Clear();
        OnMade();
    }
};
