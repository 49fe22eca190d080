/*
 * Plays a scripted battle and, beside it, an air drop. PlaySteps goes through the steps of
 * HomeGuideStory, gives each step's tasks to the units by name and waits until the next is due.
 * After the third step it sets IsPause and stands still until PlayAirdrop, a routine of its own,
 * clears it; the script then shows the tanks. Nothing is computed from the shots: a unit falls
 * because a Dead task says so. IsComplete and IsTankLanding tell how far the two routines have
 * come.
 */
#include "progression/tutorial/story/StoryMgr.h"

#include "engine/anim/ParticleSystem.h"
#include "engine/anim/Tween.h"
#include "engine/assets/Template.h"
#include "engine/core/Slot.h"
#include "engine/time/Timer.h"
#include "progression/tutorial/story/StoryActors.h"

namespace {
// Weak, so that it doesn't keep a story alive; once the story is gone, Instance() gives null.
Slot<Weak<StoryMgr>> liveStory;
}

// Units are "sg" and "sy", green and yellow soldiers, and "tg" and "ty", their tanks, each with a number.
struct StoryMgr::ActorTask {
    enum { Show, Hide, Move, Attack, Dead, Stand } Command;
    const char* Side;
    int32_t First, Last;
    const char* TargetSide = "";
    int32_t Target = 0;  // 0: each unit attacks the one with its own number
    Vector3 MovePos{};
    float MoveDuration = 0;
};

// The tasks of a step all start together, in their order.
struct StoryMgr::Step {
    double Time;  // until the next
    std::vector<ActorTask> Tasks;
};

// A step's time doesn't wait for its moves, so the steps must be timed to fit. In the sixth, the
// soldiers move for 2 seconds; the sixth and seventh last 1 second each, so the eighth lets them
// attack just when they arrive. An earlier attack cuts a move short, as the seventeenth step does
// to sg 6 to 8, 1.3 seconds into a move of 4. Without the pause, all the steps take 10 seconds.
std::vector<StoryMgr::Step> StoryMgr::HomeGuideStory() {
    using Task = ActorTask;
    constexpr const char *sg = "sg", *sy = "sy", *tg = "tg", *ty = "ty";
    // A unit with two targets in one step fires once at the first, and goes on with the second.
    const auto fire = [](const char* side, int32_t unit, const char* other, int32_t target) {
        return Task{Task::Attack, side, unit, unit, other, target};
    };
    // Leaves the target's number at 0: duel(sg, 10, sy) sets sg_1 on sy_1, and so on up to sg_10
    // on sy_10.
    const auto duel = [](const char* side, int32_t count, const char* other) {
        return Task{Task::Attack, side, 1, count, other};
    };
    const auto dead = [](const char* side, int32_t first, int32_t last) { return Task{Task::Dead, side, first, last}; };
    const auto move = [](const char* side, int32_t unit, Vector3 to, float seconds) {
        return Task{Task::Move, side, unit, unit, "", 0, to, seconds};
    };
    // clang-format off
    return {
        {0.5, {{Task::Hide, tg, 1, 3}, duel(sg, 10, sy), duel(sy, 10, sg), duel(ty, 3, tg)}},
        {0.1, {fire(sy, 9, sg, 7), dead(sg, 9, 9)}},
        {0.1, {fire(sy, 10, sg, 8), dead(sg, 10, 10)}},
        {0, {{Task::Show, tg, 1, 3}}},
        {0, {duel(tg, 3, ty), duel(ty, 3, tg)}},
        {1, {move(sg, 1, {-5.7f, 4.6f, 52.4f}, 2), move(sg, 2, {-11.3f, 4.6f, 51.7f}, 2),
             move(sg, 3, {-1.3f, 4.6f, 48.7f}, 2), move(sg, 4, {-7.6f, 4.6f, 47}, 2), move(sg, 5, {-2, 4.6f, 43}, 2),
             move(sg, 6, {9.4f, 0, 19}, 2), move(sg, 7, {16, 0, 12}, 2), move(sg, 8, {23, 0, 6.5f}, 2),
             move(tg, 1, {25, 0, 34}, 1), move(tg, 2, {36, 0, 38}, 1), move(tg, 3, {47, 0, 45}, 1),
             move(ty, 1, {32, 6.3f, 92}, 1), move(ty, 2, {50, 3.7f, 80}, 1)}},
        {1, {fire(tg, 1, sy, 7), fire(tg, 2, sy, 10), fire(tg, 3, sy, 8), duel(ty, 3, tg)}},
        {0.5, {duel(sg, 8, sy)}},
        {0.5, {fire(tg, 1, sy, 6), fire(tg, 2, sy, 8), fire(tg, 3, sy, 9)}},
        {1, {fire(sg, 1, sy, 1), fire(sg, 2, sy, 1), fire(sg, 3, sy, 2), fire(sg, 4, sy, 3), fire(sg, 5, sy, 4),
             fire(sg, 6, sy, 4), fire(sg, 7, sy, 5), fire(sg, 8, sy, 5), fire(tg, 1, sy, 2), fire(tg, 2, sy, 5),
             fire(tg, 3, ty, 3), fire(tg, 1, ty, 1), dead(sy, 6, 7)}},
        {1, {fire(tg, 2, ty, 2), dead(sy, 8, 9)}},
        {1, {fire(tg, 3, ty, 3), dead(sy, 10, 10)}},
        {1, {{Task::Attack, sg, 1, 5, ty, 1}, move(sg, 6, {22, 0, 32}, 4), move(sg, 7, {31, 0, 35}, 4),
             move(sg, 8, {31, 0, 26}, 4), move(tg, 1, {35, 0, 50}, 2), move(tg, 2, {46.4f, 0, 50.4f}, 2),
             dead(tg, 3, 3), dead(sy, 1, 1)}},
        {0.1, {dead(sy, 2, 3)}},
        {0.1, {dead(sy, 4, 5)}},
        {0.1, {dead(ty, 3, 3)}},
        {1, {{Task::Attack, sg, 6, 8, ty, 2}, duel(tg, 2, ty)}},
        {1, {{Task::Stand, sg, 1, 8}, {Task::Stand, tg, 1, 2}, dead(ty, 1, 2)}},
    };
    // clang-format on
}

Ptr<StoryMgr> StoryMgr::Instance() { return liveStory->Lock(); }

void StoryMgr::ListFields(Fields& f) { f("bomber", mBomber)("airdropTank", mAirdropTank); }

void StoryMgr::OnWake() {
    *liveStory = this;
    Bullets = Node::Create("Bullets", GetNode());
    Effects = Node::Create("Effects", GetNode());
}

void StoryMgr::PlayStory() {
    IsComplete = IsTankLanding = false;
    StartRoutine(PlaySteps(), "steps");
}

Routine StoryMgr::PlaySteps() {
    // Numbers of steps, counted from 1. They must be moved along when a step is put in before
    // them.
    constexpr size_t opening = 1, lastWithoutTanks = 3, tanksJoin = 4;
    const std::vector<Step> steps = HomeGuideStory();
    for (size_t number = 1; number <= steps.size(); ++number) {
        for (const ActorTask& task : steps[number - 1].Tasks) PlayActorTask(task);
        co_await Wait::Seconds{steps[number - 1].Time};
        // The pause begins 0.7 seconds into the story (0.5 + 0.1 + 0.1). PlayAirdrop clears the
        // flag once, at its end; had that happened earlier, nothing would end the wait below.
        if (number == lastWithoutTanks) IsPause = true;  // until the air drop, which mustn't have ended before
        while (IsPause) co_await Wait::Frame();
        if (number == opening) MainStoryAction();
        if (number == tanksJoin) AirDropStoryAction();
    }
    IsComplete = true;
}

Ptr<SoldierActor> StoryMgr::ActorNamed(const std::string& name) const {
    Ptr<Node> unit = GetNode()->FindDeep(name);
    return unit ? unit->GetBelow<SoldierActor>(/*inactiveToo=*/true) : nullptr;
}

void StoryMgr::PlayActorTask(const ActorTask& task) {
    for (int32_t unit = task.First; unit <= task.Last; ++unit) {
        Ptr<SoldierActor> actor = ActorNamed(Format("{0}_{1}", task.Side, unit));
        // Units that the scene doesn't have are passed over, and the rest of the range still gets
        // the order.
        if (!actor) continue;
        switch (task.Command) {
            case ActorTask::Show: actor->SetChildActive(true); break;
            case ActorTask::Hide: actor->SetChildActive(false); break;
            case ActorTask::Move: actor->MoveTo(task.MovePos, task.MoveDuration); break;
            case ActorTask::Dead: actor->Dead(); break;
            case ActorTask::Stand: actor->Stand("stand"); break;
            case ActorTask::Attack: {
                const int32_t number = task.Target == 0 ? unit : task.Target;
                const Ptr<SoldierActor> target = ActorNamed(Format("{0}_{1}", task.TargetSide, number));
                // The position of this moment. The shooter doesn't follow a target that moves
                // later, so it needs a new Attack task, such as the seventh step gives to ty after
                // the tanks of tg have moved.
                if (target) actor->AttackTo(target->GetNode()->Position());
            }
        }
    }
}

void StoryMgr::PlayEffect(Ptr<Template> effect, const Vector3& position, const Quaternion& rotation, double duration) {
    if (!effect) return;
    const Ref<Node> copy = effect->Clone(Effects);
    copy->SetPosition(position);
    copy->SetRotation(rotation);
    // An effect without particles is shown all the same, and is destroyed after the same time.
    if (Ptr<ParticleSystem> particles = copy->GetBelow<ParticleSystem>()) particles->Play();
    Timer::After(duration, {this, [copy] { Destroy(copy); }}).AddTo(mEffectDisposables);
}

// ---- the air drop ----

void StoryMgr::PlayAirdropStory() { StartRoutine(PlayAirdrop(), "airdrop"); }

Routine StoryMgr::PlayAirdrop() {
    // `seconds` is the length of the flight, `wait` the time until the next one starts, so the
    // flights overlap. The tanks set off after 1.1, 1.2 and 1.3 seconds and need 1 second each.
    // The last wait is as long as the last tank's flight, so the loop ends at 2.3 seconds, when
    // that tank is down.
    const struct Flight {
        Ref<Template> model;
        Vector3 from, to;
        double seconds, wait;
    } flights[] = {{mBomber, {150, 31, 0}, {-90, 31, 0}, 2.5, 1.1},
                   {mAirdropTank, {28, 26, 10}, {28, 0, 10}, 1, 0.1},
                   {mAirdropTank, {14, 26, 10}, {14, 0, 10}, 1, 0.1},
                   {mAirdropTank, {3, 26, 11}, {3, 0, 11}, 1, 1}};
    const Ref<Node> sky = Node::Create("Airdrop", GetNode());
    for (const Flight& flight : flights) {
        // A model that isn't set costs no time either, as its wait is skipped with it.
        if (!flight.model) continue;
        const Ref<Node> copy = flight.model->Clone(sky);
        copy->SetPosition(flight.from);
        Tween::Move(copy, flight.to, flight.seconds);
        co_await Wait::Seconds{flight.wait};
    }
    // Set when the landing is over, not when it begins.
    IsTankLanding = true;
    IsPause = false;
    // The dropped copies go, and the script, which runs on now, shows the units tg 1 to 3 in its
    // next step.
    Destroy(sky);
}
