// The picture puzzle: each full set brings the next reward, and after the last one they begin again.
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/text/Parse.h"

namespace {

// Exchanges one of each puzzle piece for a reward, going through the list of rewards in a circle.
// The count of "sets" alone decides which one is next, for the exchange and for what the client is
// told.
constexpr int32_t puzzleId = 57045;

std::string NextPuzzleReward(DevPlayer& player) {
    DevValue rewards = std::as_const(player.Kingdom())["commonPuzzle"]["rewards"];
    // With three rewards and four sets done, 4 % 3 gives index 1, the second reward. The list must
    // not be empty.
    return rewards.At(ActivityRecord(player, puzzleId)["sets"].Int() % rewards.Size()).Text();
}

DevValue ExchangePuzzle(DevPlayer& player, const SFSObject&) {
    DevRewards pieces, rewards;
    for (const DevValue& piece : RunningActivity(player, puzzleId)["items"])
        pieces.push_back(DevReward::Goods(piece.Int(), 1));
    // Read before "sets" goes up. The same call in the reply comes after that and names the
    // following reward.
    for (const auto& [id, count] : ParsePairs(NextPuzzleReward(player))) rewards.push_back(DevReward::ById(id, count));
    player.Take(pieces);
    ActivityState(player, puzzleId)["sets"] += 1;
    return {{"reward", player.Give(rewards)}, {"fragment_reward", NextPuzzleReward(player)}};
}

}  // namespace

void AddCommonPuzzleHandlers(DevServer& server) {
    server.Handle("fragment.exchange.reward", ExchangePuzzle);
    OnActivityLogin(
        server, puzzleId,
        [](DevPlayer& player, DevValue& element, DevValue&) { element["fragment_reward"] = NextPuzzleReward(player); },
        /*alsoBefore=*/true);
}
