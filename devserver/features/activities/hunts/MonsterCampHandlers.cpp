// The monsters' camp. Free attacks come back after a while, up to a daily limit; all others take bullets.
#include "devserver/features/activities/hunts/MonsterCampHandlers.h"

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "engine/text/Format.h"

namespace {

// Lets a player attack a camp until it falls and then open one of its boxes, after which the count
// starts again at 0. Attacks go through AttackCamp, which pays with a free attack if one is ready
// and with bullets otherwise; boxes go through WinCampBox. Both return a reference to a prize in
// the rules, and their callers give it. The mode, the attacks on the camp and the free attacks
// used today lie in the activity's record, while the bullets are kept with the player.
const DevValue& CampRules(DevPlayer& player) { return std::as_const(player.Kingdom())["monsterCamp"]; }
const DevValue& ModeRules(DevPlayer& player, const DevValue& state) {
    return CampRules(player)[state["mode"].Int() == 1 ? "advanced" : "normal"];
}
// Kept apart from the activity's record, so items can add bullets without touching the event's
// state.
DevValue& Bullets(DevPlayer& player) { return player.Kept["bullets"]; }

// Left is what remains of today's free attacks, and Next is when one can be used. Both must be
// right for a free attack, as IsFree checks.
struct FreeAttacks {
    int32_t Left;
    int64_t Next;  // milliseconds
};
FreeAttacks FreeAttacksOf(DevPlayer& player, DevValue& state) {
    const DevValue& today = DevTasks::Today(player, state);
    const int32_t freeBulletsLeft = CampRules(player)["free"].Int() - today["used"].Int();
    // While some are left, the wait between two attacks counts. When all are used, the next one
    // comes with the end of the day's record.
    return {freeBulletsLeft, freeBulletsLeft > 0 ? today["next"].Long() : today["until"].Long()};
}
bool IsFree(DevPlayer& player, const FreeAttacks& free) { return free.Left > 0 && free.Next <= player.Now(); }

void PayForAttack(DevPlayer& player, DevValue& state) {
    const FreeAttacks free = FreeAttacksOf(player, state);
    if (IsFree(player, free)) {
        state["today"]["used"] += 1;
        // "every" is in seconds and the time in milliseconds: 300 puts the next free attack
        // 300,000 ms ahead.
        state["today"]["next"] = player.NowForCountdown() + CampRules(player)["every"].Long() * 1000;
        return;
    }
    const int32_t needed = ModeRules(player, state)["bullets"].Int();
    // Checked before anything is taken, so a refused attack costs no bullets and, as AttackCamp
    // pays first, isn't counted either.
    if (Bullets(player).Int() < needed) throw DevError("assistant_41");  // "You don't have enough bullets for that..."
    Bullets(player) -= needed;
}

bool HasCampFallen(DevPlayer& player, const DevValue& state) {
    return state["attacks"].Int() >= CampRules(player)["attacks"].Int();
}

// Returns the record of the prize.
const DevValue& AttackCamp(DevPlayer& player) {
    DevValue& state = ActivityState(player, monsterCampId);
    // A fallen camp must have its box opened first. The check stands before the payment, so this
    // refusal is free.
    if (HasCampFallen(player, state)) throw DevError("monstercamp_fallen");
    PayForAttack(player, state);
    state["attacks"] += 1;
    return OneOf(ModeRules(player, state)["hits"]);
}

const DevValue& WinCampBox(DevPlayer& player) {
    DevValue& state = ActivityState(player, monsterCampId);
    if (!HasCampFallen(player, state)) throw DevError("monstercamp_stands");
    // Sets the camp up again. As this also makes HasCampFallen false, one fall can't bring a
    // second box.
    state["attacks"] = 0;
    return OneOf(ModeRules(player, state)["boxes"]);
}

// The other boxes don't show the prize that he wins.
DevValue OpenCampBox(DevPlayer& player) {
    const DevValue& won = WinCampBox(player);
    DevValue reply{{"reward_array", player.Give(FromRecords(DevValue::List({won})))}};
    constexpr int32_t otherBoxes = 3;
    int32_t box = 0;
    for (const DevValue& other : ModeRules(player, ActivityState(player, monsterCampId))["boxes"]) {
        // Compares addresses, not contents: another box with an equal prize is still shown. This
        // works because the prize is a reference into this same list. Up to three others go out,
        // as reward_array0 to reward_array2.
        if (&other == &won || box == otherBoxes) continue;
        reply[Format("reward_array{0}", box)] = DevValue::List({other});
        ++box;
    }
    return reply;
}

}  // namespace

DevValue TellMonsterCamp(DevPlayer& player) {
    DevValue& state = ActivityState(player, monsterCampId);
    const DevValue& rules = CampRules(player);
    const FreeAttacks free = FreeAttacksOf(player, state);
    return {{"ad_active", state["advanced"].Bool()},
            {"total_attack", rules["attacks"]},
            {"need_bullet", rules["normal"]["bullets"]},
            {"ad_need_bullet", rules["advanced"]["bullets"]},
            {"attack_times", state["attacks"].Int()},
            {"lottery", HasCampFallen(player, state)},
            {"cur_free_times", free.Left},
            {"max_free_times", rules["free"]},
            {"next_free_time", free.Next},
            {"free", IsFree(player, free)},
            {"mode", state["mode"].Int()},
            {"bullet", Bullets(player).Int()}};
}

DevValue AddBullets(DevPlayer& player, int64_t count) {
    Bullets(player) = static_cast<int32_t>(Bullets(player).Int() + count);
    return {{"bullet_count", Bullets(player)}};
}

DevValue HitMonsterCamp(DevPlayer& player, int32_t times) {
    DevValue& state = ActivityState(player, monsterCampId);
    // At least 1, as the next check divides by it.
    const int32_t needed = std::max(ModeRules(player, state)["bullets"].Int(), 1);
    // "You don't have enough bullets for that. Get some more?"
    if (Bullets(player).Int() / needed + FreeAttacksOf(player, state).Left < times) throw DevError("assistant_41");
    DevValue won;
    for (int32_t i = 0; i < times; ++i) {
        // The hit below would be refused by a fallen camp. The box's prize joins those of the
        // hits, and all are given together at the end.
        if (HasCampFallen(player, state)) won.Add(WinCampBox(player));
        // With no wait, the remaining free attacks are used up first and bullets pay for the rest,
        // which is what the check above counts on.
        state["today"]["next"] = int64_t{0};  // he needn't wait for the next free one
        won.Add(AttackCamp(player));
    }
    return {{"bullet_count", Bullets(player).Int()}, {"rwd", player.Give(SummedUp(FromRecords(won)))}};
}

void AddMonsterCampHandlers(DevServer& server) {
    server.Handle("open.monster.crusade.camp",
                  [](DevPlayer& player, const SFSObject&) { return TellMonsterCamp(player); });
    server.Handle("attack.monster.train", [](DevPlayer& player, const SFSObject&) {
        // Attacks before the camp is told, so the reply shows the new count and the bullets that
        // are left.
        const DevValue rewards = player.Give(FromRecords(DevValue::List({AttackCamp(player)})));
        return TellMonsterCamp(player).With({{"reward_array", rewards}});
    });
    server.Handle("choose.monster.lottery", [](DevPlayer& player, const SFSObject&) {
        // In a statement of its own on purpose: within the next expression the camp would be told
        // first, still as fallen.
        const DevValue opened = OpenCampBox(player);
        return TellMonsterCamp(player).With(opened);
    });
    server.Handle("switch.monster.crusade.camp", [](DevPlayer& player, const SFSObject&) {
        DevValue& state = ActivityState(player, monsterCampId);
        if (!state["advanced"].Bool()) throw DevError("monstercamp_locked");
        // Switches between 0 and 1, the two values that ModeRules tells apart.
        state["mode"] = 1 - state["mode"].Int();
        return TellMonsterCamp(player);
    });
    MailWhatIsLeft(server, monsterCampId, [](DevPlayer& player) {
        // A camp that has fallen but whose box wasn't opened still brings its prize. WinCampBox
        // resets the count, so asking again gives nothing.
        return HasCampFallen(player, ActivityState(player, monsterCampId))
                   ? FromRecords(DevValue::List({WinCampBox(player)}))
                   : DevRewards();
    });
    // The pack unlocks the advanced mode for good within this record, so it is refused once he has
    // it.
    const auto offer = [](DevPlayer& player, const DevValue&) -> DevValue {
        if (ActivityState(player, monsterCampId)["advanced"].Bool()) throw DevError(soldOutForNow);
        return {};
    };
    const auto deliver = [](DevPlayer& player, const DevValue&) -> DevValue {
        ActivityState(player, monsterCampId)["advanced"] = true;
        return {};
    };
    server.OnPack(monsterCampId, {.Offer = offer, .Deliver = deliver});
    OnActivityLogin(server, monsterCampId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        element["bulb"] = IsFree(player, FreeAttacksOf(player, state));
    });
    PushAtMidnight(server, monsterCampId, "push.bulb",  // the free attacks of the new day
                   [](DevPlayer&) -> DevValue { return {{std::to_string(monsterCampId), true}}; });
}
