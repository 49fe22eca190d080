#pragma once
// A player's heroes ("herolist"), cards ("h_exp_l", "h_rank_l"), pieces ("heroPartList") and materials (in "resource").
// DevPlayer::Give gives all of them by their ids; they are taken here.

#include "devserver/DevPlayer.h"

namespace DevHeroes {

DevValue& Hero(DevPlayer& player, const std::string& uuid);     // neither captured nor dead, or the command is refused
DevValue& AnyHero(DevPlayer& player, const std::string& uuid);  // also one in captivity, or the command is refused
DevValue* Fighter(DevPlayer& player, const DevValue& uuid);     // also the one on trial; null: he has none of that uuid
DevValue& IdleHero(DevPlayer& player, const std::string& uuid);  // one who may be consumed or exchanged; likewise
int32_t MaxStarOf(const DevValue& specId);                       // of his kind
int32_t MaxLevelOf(const DevValue& specId);                      // at that star
DevValue DrawFreeHero(DevPlayer& player);                        // returns the reply to a recruitment
DevValue& AddHero(DevPlayer& player, int32_t specId, int32_t star = 1, int32_t level = 1);
struct ExchangedHero {
    DevValue& Hero;     // the new one
    DevValue Returned;  // what the old one had learnt, for the reply's "a_s_f"; none: nothing
};
// Replaces an idle hero by one of another kind with the same progress.
ExchangedHero ExchangeHero(DevPlayer& player, const std::string& uuid, int32_t specId);
void AddExperience(DevValue& hero, int64_t gain, int32_t levelCap);
int32_t ComposeRate(DevPlayer& player, const std::string& key);  // how many of it make one of the next
DevValue& Cards(DevPlayer& player, int32_t cardId);              // {"i", "c"}; created if there are none
DevValue& Pieces(DevPlayer& player, int32_t specId);             // {"uuid", "partId", "count"}; likewise
DevValue& Material(DevPlayer& player, const std::string& key);   // its count
void Need(const DevValue& count, int64_t amount);                // refuses the command when the count is less
inline void Demand(bool isSo) {
    if (!isSo) throw DevError("hero_request_refused");
}

// ---- captured heroes (PrisonHandlers.cpp) ----
// After a fight for a city, one of the loser's heroes may be taken: of those who marched, or without a list of those at
// home. Returns his uuid, or none.
DevValue ChooseCaptive(DevPlayer& captor, DevPlayer& loser, const DevValue* marching = nullptr);
void Capture(DevPlayer& captor, DevPlayer& owner, const DevValue& uuid, const DevValue& reportUid);
void FreePrisoners(DevPlayer& captor, const DevPlayer* owner = nullptr);  // null: all

// Gives back what was spent on the awake skills of a hero who is consumed: "a_s_f". None if he has none.
DevValue ReturnAwakeSkills(DevPlayer& player, const DevValue& hero);

}  // namespace DevHeroes

// The team that an event's command has set ("battle.royale.set.troop"), in the client's form.
DevValue EventTeam(DevPlayer& player, const std::string& command);
