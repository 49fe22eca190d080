// The publisher's account service: it knows accounts, their passwords and codes, and the publisher's games. It writes
// its mails to the console instead of sending them.

#include <cstdio>

#include "devserver/DevHandlers.h"
#include "devserver/features/player/AccountHandlers.h"
#include "engine/core/Random.h"
#include "engine/io/Files.h"
#include "engine/io/Md5.h"
#include "engine/text/Encode.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "net/NetConfig.h"

namespace {

using Form = std::map<std::string, std::string>;

// All but the first are thrown as the text of a DevError. AddAccountServiceHandlers puts that text
// into the reply as its "code" and looks up the message for it in "publisherErrors".
constexpr const char *success = "0001", *unknownAccount = "0002", *knownAccount = "0003", *wrongPassword = "0004",
                     *wrongCode = "0005", *codeIsOnItsWay = "0007", *wrongSign = "0008", *tooManyErrors = "0010";

// Turns "create?name=a%20b&on" into "name" with "a b" and "on" with an empty text. Only values are
// decoded, keys are taken as they are, and the last of several equal keys wins.
Form ReadForm(const std::string& url) {
    Form form;
    const size_t query = url.find('?');
    if (query == url.npos) return form;
    for (const std::string_view pair : Split(std::string_view(url).substr(query + 1), '&')) {
        // Without a "=" the find gives npos, which is cut to the pair's length. For "on" that is
        // 2, and the value's start is cut from 3 to 2, as substr throws beyond the end.
        const size_t sign = std::min(pair.find('='), pair.size());
        form[std::string(pair.substr(0, sign))] = FormDecode(pair.substr(std::min(sign + 1, pair.size())));
    }
    return form;
}

// All data of the service are kept with the device's first game: "accounts", and "codes" by the account's name.
DevValue& Service(DevServer& server) { return server.FirstGame().Kept["accountService"]; }

DevValue& Accounts(DevServer& server) { return Service(server)["accounts"]; }

// The uuid goes before the name if the form has both. The result refers to the kept account, so
// what callers change in it stays. It throws instead of returning nothing, so they needn't test
// it. The form isn't const because reading a missing field with [] adds it as an empty text.
DevValue& AccountOf(DevServer& server, Form& form) {
    DevValue* account = form.contains("uuid") ? Accounts(server).Find("uuid", form["uuid"])
                                              : Accounts(server).Find("name", form["name"]);
    return account ? *account : throw DevError(unknownAccount);
}

// ---- passwords and codes ----

std::string Salted(const DevValue& account, const std::string& password) {
    // The uuid makes equal passwords differ between accounts. It has to stay the same for the
    // account's whole life, or the stored password no longer matches.
    return Md5Text(account["uuid"].Text() + password);
}

void CheckPassword(DevValue& account, const std::string& password) {
    constexpr int32_t maxErrors = 5;
    // This comes before the comparison: five wrong passwords in a row bring the count to 5, and
    // the sixth attempt is refused even if it is right. After that only ChangePassword clears the
    // count.
    if (account["errors"].Int() >= maxErrors) throw DevError(tooManyErrors);
    if (account["password"].Text() == Salted(account, password)) return account.Remove("errors");
    account["errors"] = account["errors"].Int() + 1;
    throw DevError(wrongPassword);
}

void SendCode(DevServer& server, const std::string& name) {
    constexpr int64_t resendWaitMs = 60'000;
    DevValue& codeRecord = Service(server)["codes"].Ensure("name", name);
    // Refuses before anything is changed, so the code sent earlier stays valid. After one at
    // 100000 ms, a request at 159999 is refused, and one at 160000 replaces the code.
    if (codeRecord.Has("at") && server.Now() < codeRecord["at"].Long() + resendWaitMs) throw DevError(codeIsOnItsWay);
    codeRecord["at"] = server.Now();
    // Kept as text with leading zeros, such as "000042" for 42, since CheckCode compares texts.
    codeRecord["code"] = Format("{0:000000}", Random::Range(0, 1'000'000));
    // Not in the log, as that has errors only where players play.
    std::fprintf(stderr, "The account service sends the code %s\n", codeRecord["code"].Text().c_str());
}

// A missing, wrong or outdated code gives the same error, and a wrong try leaves the record in
// place. Spending a code removes the whole record with its "at", so the next one can be sent
// without the wait.
void CheckCode(DevServer& server, const std::string& name, const std::string& code, bool spends) {
    constexpr int64_t life = 600'000;
    const DevValue* codeRecord = Service(server)["codes"].Find("name", name);
    if (!codeRecord || (*codeRecord)["code"].Text() != code || server.Now() > (*codeRecord)["at"].Long() + life)
        throw DevError(wrongCode);
    if (spends) Service(server)["codes"].RemoveWhere("name", name);
}

// ---- signing in ----

DevValue Describe(const DevValue& account) {
    return {{"uuid", account["uuid"]}, {"name", account["name"]}, {"status", account["leaves"].Int()}};
}

DevValue Create(DevServer& server, Form& form) {
    // Tested before the code is checked, so that a name already taken doesn't cost the player his
    // code.
    if (Accounts(server).Find("name", form["name"])) throw DevError(knownAccount);
    CheckCode(server, form["name"], form["verify"], /*spends=*/true);
    DevValue& account = Accounts(server).Add(
        {{"uuid", server.FirstGame().NewUuid()}, {"name", form["name"]}, {"news", DevValue(form["msgSwitch"]).Int()}});
    // Only now, as the salt is the uuid that the new record has just been given.
    account["password"] = Salted(account, form["password"]);
    return Describe(account);
}

DevValue LoginByPassword(DevServer& server, Form& form) {
    DevValue& account = AccountOf(server, form);
    CheckPassword(account, form["password"]);
    return Describe(account);
}

DevValue LoginByCode(DevServer& server, Form& form) {
    const DevValue& account = AccountOf(server, form);
    // Codes are filed by name, but the form may have only the uuid. So the name is taken from the
    // account, not from the form.
    CheckCode(server, account["name"].Text(), form["verify"], /*spends=*/true);
    return Describe(account);
}

DevValue ChangePassword(DevServer& server, Form& form) {
    DevValue& account = AccountOf(server, form);
    CheckCode(server, account["name"].Text(), form["verify"], /*spends=*/true);
    account["password"] = Salted(account, form["password"]);
    // A new password also lifts the block after too many wrong ones.
    account.Remove("errors");
    return {};
}

// Type "0" asks for a code to create an account, so the name must still be free. Any other type
// needs an account that exists.
DevValue Verify(DevServer& server, Form& form) {
    const bool isForNew = form["type"] == "0";
    if (isForNew && Accounts(server).Find("name", form["name"])) throw DevError(knownAccount);
    // Called only for the error that it throws if there is no such account.
    if (!isForNew) AccountOf(server, form);
    SendCode(server, form["name"]);
    return {};
}

DevValue VerifyByUuid(DevServer& server, Form& form) {
    // The code is filed under the account's name, where the checks look for it later.
    SendCode(server, AccountOf(server, form)["name"].Text());
    return {};
}

// ---- games and their news ----

std::vector<DevPlayer*> BoundGames(DevServer& server, const DevValue& account) {
    std::vector<DevPlayer*> bound;
    // A game belongs to the account if its "glacier" record in "bindInfo" has the account's uuid
    // as its id.
    for (DevPlayer* game : GamesOfDevice(server))
        if (const DevValue* bind = (*game)["user"]["bindInfo"].Find("bindPf", "glacier"))
            if ((*bind)["bindId"] == account["uuid"]) bound.push_back(game);
    return bound;
}

DevValue DescribeGames(DevServer& server, const DevValue& account) {
    DevValue games = server.Read({"publisherGames"})["list"];
    for (DevValue& game : games) {
        if (game.Has("pic_url")) game["pic_url"] = server.FirstGame()["glacier"]["url"].Text() + game["pic_url"].Text();
        // Type 0 is this game.
        game["bind"] = game["type"].Int() == 0 && !BoundGames(server, account).empty();
        // Each game has its own switch in "newsOf", by its type. The "msgSwitch" below is a
        // separate one for the whole account.
        game["msg_rcv"] = account["newsOf"][game["type"].Text()].Bool();
    }
    return {{"msgSwitch", account["news"].Int()}, {"list", games}};
}

DevValue GetInfo(DevServer& server, Form& form) { return DescribeGames(server, AccountOf(server, form)); }

DevValue ReceiveMessage(DevServer& server, Form& form) {
    DevValue& account = AccountOf(server, form);
    // Only "1" switches the news on. Anything else, a missing field too, switches them off.
    account["newsOf"][form["type"]] = form["on"] == "1";
    return DescribeGames(server, account);
}

DevValue ReceiveMessageSwitch(DevServer& server, Form& form) {
    AccountOf(server, form)["news"] = DevValue(form["msgSwitch"]).Int();
    return {};
}

// ---- deleting an account ----

// Marks the account as leaving, here and for the games. Nothing deletes it in the end.
void SetLeaving(DevServer& server, DevValue& account, bool leaves) {
    account["leaves"] = leaves ? 1 : 0;
    for (DevPlayer* game : BoundGames(server, account)) (*game)["glacier"]["ss"] = leaves ? 1 : 0;
}

// The password goes first, so a wrong one counts towards the block and the code isn't looked at.
DevValue DeleteAccountLogin(DevServer& server, Form& form) {
    DevValue& account = AccountOf(server, form);
    CheckPassword(account, form["password"]);
    CheckCode(server, account["name"].Text(), form["verify"], /*spends=*/false);  // the confirmation asks for it again
    return {};
}

DevValue DeleteAccountConfirm(DevServer& server, Form& form) {
    // Both checks run again, so the confirmation has to bring password and code once more. A code
    // that has run out since the first step is refused here, before anything is marked.
    DeleteAccountLogin(server, form);
    SetLeaving(server, AccountOf(server, form), /*leaves=*/true);
    return {};
}

DevValue CancelDeleteAccount(DevServer& server, Form& form) {
    SetLeaving(server, AccountOf(server, form), /*leaves=*/false);
    return {};
}

// The client tells who plays with the account. Nothing here reads it.
DevValue Record(DevServer& server, Form& form) {
    AccountOf(server, form)["playedAs"] = form["uid"];
    return {};
}

// Ties the name of each page to its function. A new page needs only a function of this signature
// and a line here, as signature check, reply and errors are handled for all of them in
// AddAccountServiceHandlers.
constexpr struct {
    const char* page;
    DevValue (*answer)(DevServer& server, Form& form);
} pages[] = {{"create", Create},
             {"loginByPassword", LoginByPassword},
             {"loginByVerifyCode", LoginByCode},
             {"modify", ChangePassword},
             {"verify", Verify},
             {"verifyByUuid", VerifyByUuid},
             {"getInfo", GetInfo},
             {"receiveMessage", ReceiveMessage},
             {"receiveMessageSwitch", ReceiveMessageSwitch},
             {"deleteAccountLogin", DeleteAccountLogin},
             {"deleteAccountConfirm", DeleteAccountConfirm},
             {"cancelDeleteAccount", CancelDeleteAccount},
             {"record", Record}};

}  // namespace

void AddAccountServiceHandlers(DevServer& server) {
    for (const auto& [page, answer] : pages)
        server.HandleWeb(page, [&server, answer](const WebRequest& request) {
            Form form = ReadForm(request.url);
            DevValue reply = {{"code", success}};
            // Every DevError from the signature check or the page's function ends up as a code and
            // message in the JSON. Other exceptions aren't caught here.
            try {
                const std::string& key = NetConfig::Instance().Secrets.ACCOUNT_SIGN_KEY;
                // Stands before the page's function, so a request with a wrong or missing sign
                // changes no account.
                if (form["sign"] != Md5Text(key + form["timestamp"])) throw DevError(wrongSign);
                // Stays out of the reply when the function throws; "code" then loses its success
                // value below.
                reply["data"] = answer(server, form);
            } catch (const DevError& refusal) {
                reply["code"] = refusal.what();
                reply["msg"] = server.Read({"publisherErrors"})[refusal.what()].Text();
            }
            return reply.ToJson();
        });
    // Not among the pages above, because it answers with the bytes of an image instead of JSON and
    // takes no form. If the file can't be read, the answer is empty.
    server.HandleWeb("publishergame.png", [](const WebRequest&) {
        return Files::Read(DevServer::DataFolder() + "/../ui/loadingwindow/res/logo.png").value_or("");
    });
}
