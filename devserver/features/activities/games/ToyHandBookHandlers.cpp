// The toy handbook: he activates entries that he owns for a reward. A number of them brings a stage's reward, too.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/heroes/LinkCollectionHandlers.h"

namespace {

// Sends the handbook's entries and stages to the client with flags for this player, and lets him
// claim each of them once. His activity state keeps two lists of ids: "active" for claimed entries
// and "received" for claimed stages. Claiming an entry lengthens "active", and that length is what
// opens the stages. Both claims go through ClaimFromHandBook, which differs only in the list it is
// handed.
constexpr int32_t toyHandBookId = 57247;

const DevValue& HandBookRules(DevPlayer& player) { return std::as_const(player.Kingdom())["toyHandBook"]; }

// The flags are merged into local values, as the rules are const and belong to the kingdom, not to
// him.
DevValue TellHandBook(DevPlayer& player, const DevValue& state) {
    DevValue entries = HandBookRules(player)["entries"], stages = HandBookRules(player)["stages"];
    for (DevValue& entry : entries)
        entry.Merge({{"a", state["active"].Contains(entry["i"])}, {"h", OwnsCollected(player, entry)}});
    for (DevValue& stage : stages) stage["rs"] = state["received"].Contains(stage["i"]);
    return {{"hb", entries}, {"ti", stages}};
}

// With an "n" of 3, two active entries are too few and three suffice, until the stage's id is in
// "received". Claiming uses up no entries, so several stages can be ready at once.
bool IsStageReached(const DevValue& stage, const DevValue& state) {
    return state["active"].Size() >= stage["n"].Int() && !state["received"].Contains(stage["i"]);
}

// Gives what the entry or stage brings, once.
DevValue ClaimFromHandBook(DevPlayer& player, const DevValue* entry, bool isReached, DevValue& claimed) {
    // The null test has to come first, as the last test reads the entry's id.
    if (!entry || !isReached || claimed.Contains((*entry)["i"])) throw DevError("toy_handbook_refused");
    claimed.Add((*entry)["i"]);
    return {{"rd", player.Give(FromRecords((*entry)["rd"]))}};
}

// The filter also marks what it lets through, so a second call finds nothing. Only stages are
// taken; entries that he owns but hasn't activated bring nothing here.
DevRewards TakeLeftStages(DevPlayer& player) {
    DevValue& state = ActivityState(player, toyHandBookId);
    return RewardsOf(HandBookRules(player)["stages"], "rd", [&](const DevValue& stage) {
        // Worked out before the id is added, since the same test would be false afterwards.
        const bool isLeft = IsStageReached(stage, state);
        if (isLeft) state["received"].Add(stage["i"]);
        return isLeft;
    });
}

}  // namespace

void AddToyHandBookHandlers(DevServer& server) {
    server.Handle("toy.handbook.panel", [](DevPlayer& player, const SFSObject&) {
        return TellHandBook(player, ActivityState(player, toyHandBookId));
    });
    server.Handle("toy.handbook.active", [](DevPlayer& player, const SFSObject& body) {
        DevValue& state = ActivityState(player, toyHandBookId);
        const DevValue* entry = HandBookRules(player)["entries"].Find("i", body.GetUtfString("i"));
        return ClaimFromHandBook(player, entry, entry && OwnsCollected(player, *entry), state["active"]);
    });
    server.Handle("toy.handbook.task.reward", [](DevPlayer& player, const SFSObject& body) {
        DevValue& state = ActivityState(player, toyHandBookId);
        const DevValue* stage = HandBookRules(player)["stages"].Find("i", body.GetUtfString("i"));
        return ClaimFromHandBook(player, stage, stage && IsStageReached(*stage, state), state["received"]);
    });
    MailWhatIsLeft(server, toyHandBookId, TakeLeftStages);
    OnActivityLogin(server, toyHandBookId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        const auto isReached = [&](const DevValue& stage) { return IsStageReached(stage, state); };
        // Has to precede the bulb, which reads "waits" from the same state.
        CountWaiting(player, HandBookRules(player)["entries"], state);
        element["bulb"] = state["waits"].Int() > 0 || std::ranges::any_of(HandBookRules(player)["stages"], isReached);
    });
    // Heroes, planes, robots and looks of the city come in many ways.
    server.On("all.done", [](DevPlayer& player, const DevValue&) {
        // Stages need no look here: only his own activation of an entry can bring one within
        // reach.
        if (IsActivityRunning(player, toyHandBookId) &&
            CountWaiting(player, HandBookRules(player)["entries"], ActivityState(player, toyHandBookId)))
            player.Push("push.bulb", {{std::to_string(toyHandBookId), true}});
    });
}
