// The games that were begun on this device, and the accounts elsewhere to which they are bound.

#include "devserver/features/player/AccountHandlers.h"

#include "devserver/DevHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/WorldHandlers.h"
#include "settings/account/BindPlatforms.h"

namespace {

// The first game remembers the others, and which of them is played.
DevValue& Device(DevServer& server) { return server.FirstGame().Kept["device"]; }

// An account as the client names it. Platform doubles as the place where the binding is kept: a
// key of "user" for some platforms, the "bindPf" of a record in "bindInfo" for the others.
struct BoundAccount {
    std::string Platform, Id, Name;
};

// Three platforms have keys of their own, as old as the game. The App Store's come under Google's, with "pf".
BoundAccount ReadAccount(const SFSObject& body) {
    // The order decides when a body has several keys: "facebook" wins over "googlePlay", and both
    // win over the general "bindPf".
    if (body.ContainsKey("facebook"))
        return {"facebook", body.GetUtfString("facebook"), body.GetUtfString("facebookAccountName")};
    // Only the presence of "pf" counts here, its value isn't read. Id and name come from the same
    // two fields in both cases.
    if (body.ContainsKey("googlePlay"))
        return {body.ContainsKey("pf") ? "appStoreId" : "googlePlay", body.GetUtfString("googlePlay"),
                body.GetUtfString("googleAccountName")};
    return {body.EnsureGetUtfString("bindPf"), body.EnsureGetUtfString("bindId"), body.EnsureGetUtfString("bindName")};
}

// Decides between the two places for a binding. Owns and BindAccount both ask here, so that what
// one writes the other finds. FreeAccount names the three platforms itself and has to be kept in
// step.
bool HasOwnKey(const std::string& platform) {
    return platform == "facebook" || platform == "googlePlay" || platform == "appStoreId";
}

bool Owns(DevPlayer& player, const BoundAccount& account) {
    const DevValue& user = player["user"];
    if (HasOwnKey(account.Platform)) return user[account.Platform].Text() == account.Id;
    // Find gives null if the game has no record for this platform, so that has to be ruled out
    // before the ids are compared.
    const DevValue* bound = user["bindInfo"].Find("bindPf", account.Platform);
    return bound && (*bound)["bindId"].Text() == account.Id;
}

// Whoever connects the publisher's account gets a present, once.
void MailBindReward(DevPlayer& player) {
    const DevValue rewards = player["glacier"]["ra"];
    // The flag is set only after the test for a list. A game without rewards in its data doesn't
    // use up its one present.
    if (!rewards.IsList() || std::exchange(player.Kept["hadBindReward"], true).Bool()) return;
    DevMails::Deliver(player, Mail::EnumMailType::MAIL_SYSTEM,
                      player.Server.Read({"bindMail"}).With({{"ra", rewards}}));
}

// Replaces an earlier account of the same platform. The name is kept only for platforms with a key
// of their own, and the App Store's shares "googleAccountName" with Google's.
void BindAccount(DevPlayer& player, const BoundAccount& account) {
    DevValue& user = player["user"];
    if (HasOwnKey(account.Platform)) {
        user[account.Platform] = account.Id;
        user[account.Platform == "facebook" ? "facebookAccountName" : "googleAccountName"] = account.Name;
        return;
    }
    user["bindInfo"].Ensure("bindPf", account.Platform)["bindId"] = account.Id;
    if (account.Platform == BindAccountSpec::SpecOf(EnumBindPlatform::Glacier).ServerKey) MailBindReward(player);
}

// The address of a game, for a client that switches to it.
DevValue DescribeGame(DevPlayer& game) {
    // The kingdom's number leads to its server: kingdom 3 is looked up as zone "ZQV3".
    const int32_t kingdom = game.Kingdom()["id"].Int();
    const DevValue server = game.Server.Read({"gsl"})["serverList"].Get("zone", "ZQV" + std::to_string(kingdom));
    return server.With({{"gameUid", game.GameUid},
                        {"status", 0},
                        {"id", kingdom},
                        {"gameUserName", game["user"]["name"]},
                        {"gameUserLevel", game["user"]["level"]}});
}

// Looks for the account in the device's games before it binds anything. If one has it, the reply
// is that game's address, even when a binding was asked for, so this command doesn't give one
// account to two games. An empty "gameUid" says that no game had it.
DevValue UseAccount(DevPlayer& player, const SFSObject& body) {
    const BoundAccount account = ReadAccount(body);
    const bool isBind = body.EnsureGetInt("optType") == static_cast<int32_t>(EnumAccountOperationType::BindAccount);
    // An empty id would match each game without such an account.
    if (account.Id.empty()) throw DevError("E100500");  // "The server doesn't accept players at the moment."
    for (DevPlayer* game : GamesOfDevice(player.Server))
        if (Owns(*game, account)) return DescribeGame(*game);
    if (isBind) BindAccount(player, account);
    return {{"gameUid", ""}, {"status", 0}};
}

DevValue FreeAccount(DevPlayer& player, const SFSObject& body) {
    // The platform's number arrives as text, so it goes through DevValue to become the enum's
    // value.
    const auto platform = static_cast<EnumBindPlatform>(DevValue(body.EnsureGetUtfString("type")).Int());
    DevValue& user = player["user"];
    if (platform == EnumBindPlatform::FaceBook) user.Remove("facebook");
    if (platform == EnumBindPlatform::GooglePlay) user.Remove("googlePlay");
    if (platform == EnumBindPlatform::AppStore) user.Remove("appStoreId");
    user["bindInfo"].RemoveWhere("bindPf", BindAccountSpec::SpecOf(platform).ServerKey);
    return {};
}

// The new game's city is placed on the next free ground.
DevValue BeginNewGame(DevPlayer& player, const SFSObject&) {
    DevValue& device = Device(player.Server);
    // Counts the later games with the new one, but without the first. With two in the list this is
    // the third, which is allowed if "k1" is 3. The test comes before the first change, so a
    // refusal leaves nothing behind.
    const int32_t count = device["games"].Size() + 1;
    // "This was the last new game of this device."
    if (count > player["dataConfig"]["account"]["k1"].Int()) throw DevError("137441");
    // The uid follows from the count: if OwnUid were 1000, the third later game would get 1003.
    // Uids stay distinct as long as no game is taken out of the list.
    const std::string uid = device["games"].Add(std::to_string(DevValue(DevServer::OwnUid).Int() + count)).Text();
    DevPlayer& game = player.Server.Player(uid);
    constexpr int32_t citySide = 2, step = 4;
    const DevWorld world(game);
    // The search starts where the city would stand anyway and goes on in steps: from 500 it tries
    // 500, 504, 508 and so on.
    int64_t point = PointOfCity(game);
    while (!world.IsFree(point, citySide)) point += step;
    game["world"]["point"] = point;
    device["played"] = uid;
    // The new uid is in the list by now, so the new game gets the count as well as the old ones.
    for (DevPlayer* each : GamesOfDevice(player.Server)) (*each)["user"]["deviceBindTimes"] = count;
    return {};
}

constexpr const char* codeStart = "MOVE";

// No code is stored. Each game's code is built again from its uid and compared, and a match only
// changes which game is played. Status 0 means found, 1 means that no game has this code.
DevValue MoveHere(DevPlayer& player, const SFSObject& body) {
    const std::string code = body.EnsureGetUtfString("code");
    for (DevPlayer* game : GamesOfDevice(player.Server))
        if (code == codeStart + game->GameUid) {
            Device(player.Server)["played"] = game->GameUid;
            return {{"status", 0}};
        }
    return {{"status", 1}};
}

}  // namespace

// The first game comes first, then the later ones in the order in which they were begun. The first
// isn't in the "games" list itself, so it is put in by hand.
std::vector<DevPlayer*> GamesOfDevice(DevServer& server) {
    std::vector<DevPlayer*> games = {&server.FirstGame()};
    const DevValue laterGames = Device(server)["games"];
    for (const DevValue& uid : laterGames) games.push_back(&server.Player(uid.Text()));
    return games;
}

void AddAccountHandlers(DevServer& server) {
    server.On("login", [](DevPlayer& player, const DevValue&) {
        // A neighbour's login mustn't change which game this device plays.
        if (!player.IsNeighbour()) Device(player.Server)["played"] = player.GameUid;
    });
    server.Handle("user.bind", UseAccount);
    server.Handle("bind.cancel", FreeAccount);
    server.Handle("new_account", BeginNewGame);
    server.Handle("account.move.code.create", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"code", codeStart + player.GameUid}};
    });
    server.Handle("account.move.code.use", MoveHere);
}
