// The Halloween chests: a kingdom has one board, and its other lords open chests, too, one each.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"

namespace {

// Keeps one board of chests per kingdom and replaces it whenever a new time slot begins.
// ChestBoard does this on demand, and the page, both ways of opening and the login go through it,
// so none of them works on an outdated board. OpenChest is the step that the player and his
// neighbours share: it marks the chest with the "uid" of whoever opened it, and this mark is what
// counts, limits and hides things elsewhere.
constexpr int32_t chestsId = 57049;
constexpr const char* openChestEvent = "halloween.chest.opens";

const DevValue& ChestRules(DevPlayer& player) { return std::as_const(player.Kingdom())["halloweenChests"]; }
int64_t ChestBoardMs(DevPlayer& player) { return ChestRules(player)["minutes"].Long() * MinuteMs; }

// The contents of a chest are only told once it is open, but its "gt" says how good they are.
DevValue& ChestBoard(DevPlayer& player) {
    const int64_t start = RunningActivity(player, chestsId)["startTime"].Long();
    DevValue& board = player.Kingdom()["halloweenBoard"];
    // Slots are counted from time zero, not from the start of the event. With 60 minutes a slot
    // lasts 3,600,000 ms, so a time of 7,500,000 is in slot 2, and "refresh" then tells
    // 10,800,000, the start of slot 3. "minutes" must be above 0.
    const int64_t boardNumber = player.Now() / ChestBoardMs(player);
    if (board["number"].Long() == boardNumber) return board;
    // Must run before the new number is stored, as it needs the old one. If the run began in slot
    // 100, a board from slot 97 loses its list, while one from slot 103 hands it on to the next
    // board.
    if (board["number"].Long() < start / ChestBoardMs(player)) board["taken"] = DevValue::List();  // of an earlier run
    DevValue pool = ChestRules(player)["pool"];
    DevValue chests = DevValue::List();
    for (int32_t i = 0; i < ChestRules(player)["chests"].Int(); ++i) {
        // A pool shorter than the board repeats: with five contents, chest 7 holds the one at
        // index 2.
        const DevValue& content = pool.At(i % pool.Size());
        chests.Add({{"i", i}, {"gt", content["gt"]}, {"content", content}});
    }
    board["number"] = boardNumber;
    board["chests"] = chests;
    return board;
}

int32_t OpenedChests(const DevValue& board) {
    return std::ranges::count_if(board["chests"], [](const DevValue& chest) { return chest.Has("uid"); });
}

DevValue TellChests(DevPlayer& player, const SFSObject&) {
    const DevValue& board = ChestBoard(player);
    DevValue chests = board["chests"];
    // Removed from the list for the reply alone, as OpenChest still needs the content on the
    // board. Chests already opened keep the "id" and "num" that OpenChest copied into them.
    for (DevValue& chest : chests) chest.Remove("content");
    return {{"t", chests.Size()},
            {"c", OpenedChests(board)},
            {"is_reward", chests.Find("uid", player.GameUid) != nullptr},
            {"refresh", (board["number"].Long() + 1) * ChestBoardMs(player)},
            {"chest", chests},
            {"chest_top", board["taken"].IsNone() ? DevValue::List() : board["taken"]}};
}

// The caller must have checked that the chest is closed. The reward is returned, not given:
// OpenOwnChest gives it to the player, while OpenAsNeighbour just announces it.
DevReward OpenChest(DevPlayer& lord, DevValue& board, DevValue& chest) {
    const DevValue content = chest["content"];
    chest.Merge(content.Only({"id", "num"}))
        .Merge(lord["user"].Only({"name", "abbr", "pic", "picVer"}))
        .Merge({{"uid", lord.GameUid}});
    // The newest comes first, so that truncating drops the oldest: with three remembered, D opened
    // after C, B, A leaves D, C, B.
    DevValue openedChests = DevValue::List({chest});
    for (const DevValue& earlier : board["taken"]) openedChests.Add(earlier);
    openedChests.Truncate(ChestRules(lord)["remembered"].Int());
    board["taken"] = openedChests;
    return DevReward::Goods(content["id"].Int(), content["num"].Long());
}

DevValue OpenOwnChest(DevPlayer& player, const SFSObject& body) {
    DevValue& board = ChestBoard(player);
    if (board["chests"].Find("uid", player.GameUid)) throw DevError(claimedAlready);
    DevValue* chest = board["chests"].Find("i", body.GetInt("i"));
    // A number that is not on the board gets the same answer as a chest that somebody else has
    // opened.
    if (!chest || chest->Has("uid")) throw DevError("halloween_chest_taken");
    return {{"reward", player.Give({OpenChest(player, board, *chest)})}};
}

// The neighbours leave him the last chests. Everybody is told who has found the best reward.
void OpenAsNeighbour(DevPlayer& player, const DevValue& data) {
    constexpr int32_t left = 3, best = 2;
    DevPlayer& lord = player.Server.Player(data["by"].Text());
    DevValue& board = ChestBoard(player);
    DevValue& chests = board["chests"];
    // Of ten chests they open one while at most six are open, and stop at seven. The player's own
    // chest counts as open, too. This also ensures that the search below finds a closed chest.
    if (OpenedChests(board) + left >= chests.Size() || chests.Find("uid", lord.GameUid)) return;
    DevValue& chest = *std::ranges::find_if(chests, [](const DevValue& each) { return !each.Has("uid"); });
    const DevReward reward = OpenChest(lord, board, chest);
    // The push has this name for the chests, too.
    player.Push("push.alliance.group.buy.update", {{"c", OpenedChests(board)}});
    if (chest["gt"].Int() == best)
        player.Push("push.user.halloween.top", {{"name", lord["user"]["name"]}, {"reward", AsRecords({reward})}});
}

}  // namespace

void AddHalloweenWelfareHandlers(DevServer& server) {
    server.Handle("activity.halloween.info", TellChests);
    server.Handle("activity.halloween.receive", OpenOwnChest);
    server.On(openChestEvent, OpenAsNeighbour);
    OnActivityLogin(server, chestsId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["bulb"] = !ChestBoard(player)["chests"].Find("uid", player.GameUid);
        DevNeighbours::KeepBusy(player, chestsId, openChestEvent, 60);
    });
}
