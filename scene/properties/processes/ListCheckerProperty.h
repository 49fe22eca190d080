#pragma once
// Checks before something is done, one after the other, some of which ask the player. A chain is a table of functions,
// which stays while the player thinks:
//
//   static const ListCheckerProperty<MarchCheckerContext> attack{CheckTarget, CheckShield, CheckTroops};
//   attack.CheckInternal(Make<MarchCheckerContext>(send, nullptr));
//
//   EnumCheckState CheckShield(MarchCheckerContext& march) {
//       if (!HasShield()) return EnumCheckState::Pass;
//       Ask(text, march.StepConfirm(), march.StepCancel());
//       return EnumCheckState::ConfirmPending;
//   }

#include <vector>

#include "engine/core/Callback.h"

// Fall: refused, which ends the chain. ConfirmPending: the player is being asked.
enum class EnumCheckState { Pass = 0, Fall = 1, ConfirmPending = 2 };

// One run through a chain. Callbacks that may still answer hold it.
class AbsCheckerContext : public Counted {
public:
    AbsCheckerContext(Callback<> pass, Callback<> fall) : Pass(std::move(pass)), Fall(std::move(fall)) {}

    // The player's answers to the current check. Only the first one counts, and none after the chain has gone on.
    Callback<> StepConfirm() {
        return Answer([](AbsCheckerContext& context) {
            ++context.step;
            context.goOn();
        });
    }
    Callback<> StepCancel() {
        return Answer([](AbsCheckerContext& context) { context.Fall(); });
    }

private:
    template <class CONTEXT>
    friend class ListCheckerProperty;

    Callback<> Answer(void (*answer)(AbsCheckerContext&)) {
        return Callback<>([held = Ref(this), asked = step, answer] {
            if (held->step == asked && std::exchange(held->open, false)) answer(*held);
        });
    }

    Callback<> Pass, Fall, goOn;
    size_t step = 0;
    bool open = false;  // the step hasn't been answered yet
};

template <class CONTEXT>
class ListCheckerProperty {
public:
    using CheckHandler = EnumCheckState (*)(CONTEXT& context);
    ListCheckerProperty(std::initializer_list<CheckHandler> checks) : checks(checks) {}

    // Only tests read the result: the context's callbacks tell how it ends.
    EnumCheckState CheckInternal(Ref<CONTEXT> context) const {
        AbsCheckerContext& run = *context;
        run.goOn = Callback<>(context, [this, waiting = context.Raw()] { CheckInternal(waiting); });
        while (run.step < checks.size()) {
            const size_t step = run.step;
            run.open = true;
            const EnumCheckState state = checks[step](*context);
            // A check may have answered for the player.
            if (state == EnumCheckState::ConfirmPending || run.step != step) return state;
            run.open = false;
            if (state == EnumCheckState::Fall) {
                run.Fall();
                return state;
            }
            ++run.step;
        }
        run.Pass();
        return EnumCheckState::Pass;
    }

private:
    const std::vector<CheckHandler> checks;
};
