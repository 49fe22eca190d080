// Decorations are the entries of "all_borders"; the lord's images those of "image_array".

#include "devserver/features/city/DecorationHandlers.h"

#include "config/general/GoodsTables.h"
#include "config/types/ItemIds.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/worldmap/WorldHandlers.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"
#include "player/decorations/PersonalDecoProvider.h"

namespace {

// Keeps a player's decorations and lord's images, and answers his requests to wear, colour,
// combine, level and recycle them. Each entry of "all_borders" is joined by its id to a row of
// IndividuationConfig, which gives its type, status and costs. What he wears is changed through
// Wear: it marks the entry, rebuilds the statuses from the marks and shows the city anew.
// Decorations that end share one timer, set by AwaitRunOut for the nearest end; when it fires,
// TakeOffWhatRanOut tidies the list, puts on the plain ones and sets the timer again. Whatever
// changes an end has to call AwaitRunOut afterwards.
const IndividuationConfigLine& DecorationRow(int32_t id) {
    if (const auto row = IndividuationConfig::GetDataById(id)) return *row;
    throw DevError("deco_not_owned");
}

// Only a player's own list is tidied: in those of neighbours such decorations stay.
bool HasRunOut(const DevPlayer& player, const DevValue& border) {
    // An entry without "due" has not run out. One that is due exactly now has.
    return border.Has("due") && border["due"].Long() <= player.Now();
}

// One that has run out is refused like one he never had, even if the timer has not removed it yet.
// The reference leads into the player's own list, so callers change the entry in place.
DevValue& OwnedDecoration(DevPlayer& player, int32_t id) {
    DevValue* border = player["all_borders"].Find("id", id);
    if (!border || HasRunOut(player, *border)) throw DevError("deco_not_owned");
    return *border;
}

// Replaces the statuses of all decorations by those of the ones he wears, and returns them.
DevValue RenewStatuses(DevPlayer& player) {
    DevValue states = DevValue::List(), ends = DevValue::Object();
    for (const DevValue& border : player["all_borders"]) {
        const auto info = Make<PersonalDecoInfo>(IndividuationConfig::GetDataById(border["id"].Int()));
        // A row without a status has nothing to renew, and an entry whose id is no longer in the
        // config has no row at all.
        if (!info->Config || info->Config->Statusid < 1) continue;
        const int32_t status = info->Config->Statusid;
        // The old status goes before the look at "dress": so one that was taken off loses its
        // status, and one still worn isn't entered twice.
        player["status"].RemoveWhere("stateId", status);
        player["effectState"].Remove(std::to_string(status));
        if (!border["dress"].Bool()) continue;
        // A permanent status is sent as ten years: the client counts the seconds left in 32 bits.
        ends[std::to_string(status)] = std::min(border["due"].Long(), player.Now() + 3650 * DateTime::Day);
        // A status with several effects becomes several records with the same "stateId". Each goes
        // both into the player's list and into the one that is returned, with its value at the
        // decoration's level.
        for (auto [effect, value] : info->Effects())
            player["status"].Add(
                states.Add({{"stateId", status},
                            {"effNum", effect},
                            {"effVal", static_cast<int32_t>(info->EffectValueAt(border["level"].Int(), value))}}));
    }
    // Merged, not replaced, as "effectState" also holds the ends of statuses that don't come from
    // decorations.
    player["effectState"].Merge(ends);
    return {{"status", states}, {"effectState", ends}};
}

void Wear(DevPlayer& player, const IndividuationConfigLine& row) {
    // One pass puts on the chosen one and takes off the others of its type, so at most one of a
    // type is worn. If no entry has this id, as with the plain badge, the type is left bare.
    for (DevValue& border : player["all_borders"])
        if (border["type"] == row.Type) border["dress"] = border["id"] == row.Id;
    if (row.Type == EnumPersonalCategory::PlayerInfoHead)
        player["user"]["commander_border_id"] = std::to_string(row.Id);
    // Has to follow the marking, as RenewStatuses reads "dress".
    player.Push("status.push", RenewStatuses(player));
    DevWorld::ShowCity(player);
}

// He owns the plain ones, and wears them where he wears nothing else. The plain badge stands for none.
void TidyDecorations(DevPlayer& player, const DevValue&) {
    DevValue& borders = player["all_borders"];
    for (DevValue& border : borders)
        if (!border.Has("due")) border["due"] = forGood;
    // Entries need their "due" from the loop above before they are judged, and those that go here
    // may leave a category bare for the loop below to fill.
    borders.RemoveIf([&](const DevValue& border) { return HasRunOut(player, border); });
    for (const IndividuationConfigLine& row : IndividuationConfig::DataList()) {
        if (row.Id != PersonalDecoProvider::DefaultId(row.Type) || row.Type == EnumPersonalCategory::HQBadge) continue;
        // Ensure finds the entry or adds it. Merge writes only the type and the end, so a level or
        // a mark that is there already stays.
        DevValue& plain = borders.Ensure("id", std::to_string(row.Id)).Merge({{"type", row.Type}, {"due", forGood}});
        if (!WornDecoration(player, static_cast<int32_t>(row.Type))) plain["dress"] = true;
    }
    // Sent even when empty: without "effect" the client wouldn't read the statuses, either.
    player["effect"].Merge(DevValue::Object());
    RenewStatuses(player);
}

// There is one timer for all decorations, so the former one is cancelled before the next is set.
// The default argument lets it serve as a handler and be called directly.
void AwaitRunOut(DevPlayer& player, const DevValue& = {}) {
    int64_t nextEnd = forGood;
    for (const DevValue& border : player["all_borders"])
        if (border.Has("due")) nextEnd = std::min(nextEnd, border["due"].Long());
    DevValue& timer = player.Kept["nextRunOut"];
    player.CancelLater(timer.Text());
    // If nothing ends, `nextEnd` is still forGood and no timer is set; the empty text takes the
    // place of its id.
    timer = nextEnd < forGood ? player.LaterAt(nextEnd, "decoration.over") : "";
}

// Once a decoration has run out, he wears the plain one again.
void TakeOffWhatRanOut(DevPlayer& player, const DevValue& none) {
    // Noted before tidying, as that removes the very entries that tell which categories become
    // bare.
    std::vector<int32_t> bare;
    for (const DevValue& border : player["all_borders"])
        if (border["dress"].Bool() && HasRunOut(player, border)) bare.push_back(border["type"].Int());
    TidyDecorations(player, none);
    for (const int32_t category : bare)
        if (const int32_t plain = WornDecoration(player, category)) {
            // TidyDecorations has marked the plain one already. Wear is called for what it sends:
            // the renewed statuses and the changed city.
            Wear(player, DecorationRow(plain));
            player.Push("push.border.update", player["all_borders"].Get("id", plain));
        }
    AwaitRunOut(player);
}

DevValue ActivateDecoration(DevPlayer& player, const SFSObject& body) {
    const IndividuationConfigLine& row = DecorationRow(body.EnsureGetInt("id"));
    // The plain badge needs no entry, as TidyDecorations gives him none. Wearing it takes off
    // whichever badge he wears.
    if (row.Id != PersonalDecoProvider::DEFAULT_HQ_BADGE_ID) OwnedDecoration(player, row.Id);
    Wear(player, row);
    return {};
}

DevValue ColorSkin(DevPlayer& player, const SFSObject& body) {
    const int32_t id = body.EnsureGetUtfStringAsInt("border_id", 0),
                  color = body.EnsureGetUtfStringAsInt("color_id", 0);
    DevValue& skin = OwnedDecoration(player, id);
    // The row names at most one further colour, which is open from the variant's NeedLevel on.
    const auto variant = Make<PersonalDecoInfo>(&DecorationRow(id))->GetColorSkin();
    // The skin's own id stands for its first colour.
    if (color != id && (!variant || variant->Id != color || skin["level"].Int() < variant->NeedLevel))
        throw DevError("deco_not_owned");
    // From now on WornDecoration returns this id in place of the skin's own.
    skin["c_id"] = color;
    DevWorld::ShowCity(player);
    return {{"border", skin}};
}

DevValue CombineBadge(DevPlayer& player, const SFSObject& body) {
    const auto badge = Make<PersonalDecoInfo>(&DecorationRow(body.EnsureGetInt("border_id")));
    // "You can't get that at the moment."
    if (badge->Config->Items.empty() || player["all_borders"].Find("id", badge->Id)) throw DevError("119561");
    // Some badges need another decoration first. The call is made for its refusal; the entry it
    // returns isn't used.
    if (badge->Config->Unlock >= 1) OwnedDecoration(player, badge->Config->Unlock);
    DevRewards costs;
    for (auto [item, count] : badge->NeededItems()) costs.push_back(DevReward::Goods(item, count));
    player.Take(costs);
    GiveDecoration(player, badge->Id, /*isWorn=*/true);
    return {};
}

DevValue LevelSkin(DevPlayer& player, const SFSObject& body) {
    const IndividuationConfigLine& row = DecorationRow(body.EnsureGetUtfStringAsInt("border_id", 0));
    DevValue& skin = OwnedDecoration(player, row.Id);
    // The first test also keeps the divisions below from dividing by zero.
    if (row.Per_Level_Exp <= 0 || skin["level"].Int() >= row.Max_Level) throw DevError("herolevel_max");
    DevRewards costs;
    // Starts with what was left over from the last level.
    int64_t exp = skin["exp"].Int();
    // Used_Id pairs an item with the experience it is worth. Stacks of other kinds, and counts
    // below 1, neither cost nor bring anything.
    for (const DevValue& item : DevValue(body.GetSFSArray("items")))
        for (auto [id, worth] : ParsePairs(row.Used_Id))
            if (player.ItemByUuid(item["uuid"].Text())["itemId"] == id && item["count"].Int() > 0) {
                costs.push_back(DevReward::Goods(id, item["count"].Int()));
                exp += item["count"].Long() * worth;
            }
    player.Take(costs);
    // With 100 per level, 30 left over and 3 items worth 80 each, `exp` is 270: two levels more,
    // and 70 stay for the next. At the highest level the rest is dropped.
    const auto level = std::min<int64_t>(skin["level"].Int() + exp / row.Per_Level_Exp, row.Max_Level);
    skin["level"] = static_cast<int32_t>(level);
    skin["exp"] = level < row.Max_Level ? static_cast<int32_t>(exp % row.Per_Level_Exp) : 0;
    // The values of effects follow the level, so a worn skin's statuses have changed. One that
    // isn't worn has none.
    if (skin["dress"].Bool()) player.Push("status.push", RenewStatuses(player));
    return {{"border", skin}};
}

DevValue RecycleItems(DevPlayer& player, const SFSObject& body) {
    DevRewards costs;
    int64_t vouchers = 0;
    for (const DevValue& item : DevValue(body.GetSFSArray("items"))) {
        // A negative count becomes 0, so it can't lower the cost or the vouchers.
        costs.push_back(DevReward::Goods(item["id"].Int(), std::max(item["count"].Int(), 0)));
        // Counts with the number just put into `costs`, so what is paid for is what is taken: 3
        // items at a "num" of 5 bring 15 vouchers.
        vouchers += costs.back().Count * player.Kept["recycle"].Get("id", item["id"])["num"].Int();
    }
    if (vouchers < 1) throw DevError("165041");  // "Choose what to recycle first."
    player.Take(costs);
    DevValue itemsLeft = DevValue::List();
    // Read after Take, so these are the counts that remain.
    for (const DevReward& cost : costs)
        itemsLeft.Add({{"id", std::to_string(cost.Id)}, {"count", player.Item(cost.Id)["count"]}});
    return {{"new_item", player.Give({DevReward::Goods(ItemIds::DecorationVoucher, vouchers)}).At(0)["value"]},
            {"items", itemsLeft}};
}

void WearImage(DevPlayer& player, int32_t id) {
    for (DevValue& image : player["image_array"]) image["active"] = image["image_id"] == id;
    player["user"]["roleImage"] = id;
}

// A negative "end_time" means for good, as GiveLordImage sets it. An image that ends exactly now
// is no longer his.
bool OwnsImage(const DevPlayer& player, const DevValue& image) {
    const int64_t end = image["end_time"].Long();
    return end < 0 || end > player.Now();
}

void TakeOffImageThatRanOut(DevPlayer& player, const DevValue&) {
    const DevValue* worn = player["image_array"].Find("image_id", player["user"]["roleImage"]);
    if (worn && !OwnsImage(player, *worn)) WearImage(player, player["default_image"].Int());
}

DevValue ChooseImage(DevPlayer& player, const SFSObject& body) {
    if (!OwnsImage(player, player["image_array"].Get("image_id", body.EnsureGetInt("image_id"))))
        throw DevError("deco_not_owned");
    WearImage(player, body.EnsureGetInt("image_id"));
    return {};
}

}  // namespace

// The result may be the id of a colour, which need not have an entry of its own in "all_borders".
int32_t WornDecoration(DevPlayer& player, int32_t category) {
    for (const DevValue& border : player["all_borders"])
        if (border["type"] == category && border["dress"].Bool() && !HasRunOut(player, border))
            return border[border["c_id"].Bool() ? "c_id" : "id"].Int();
    return 0;
}

DevValue WornDecorations(const DevPlayer& player) {
    // A copy, so that removing entries from it leaves the player's list as it is.
    DevValue worn = player.Data["all_borders"];
    worn.RemoveIf([&](const DevValue& border) { return !border["dress"].Bool() || HasRunOut(player, border); });
    return worn;
}

double EffectOfSkins(DevPlayer& player, GameEffect effect) {
    double sum = 0;
    // Sums over the city skins: if two of them name the effect with 5 and 3, the result is 8.
    // Entries without a row in the config are passed over.
    for (const DevValue& border : std::as_const(player.Data)["all_borders"])
        if (const auto row = IndividuationConfig::GetDataById(border["id"].Int());
            row && border["type"] == EnumPersonalCategory::HQSkin && !HasRunOut(player, border))
            for (auto [id, value] : ParsePairs(row->Owned_Effect))
                if (GameEffect{id} == effect) sum += value;
    return sum;
}

void GiveDecoration(DevPlayer& player, int32_t id, bool isWorn, int64_t until) {
    const IndividuationConfigLine& row = DecorationRow(id);
    DevValue& border = player["all_borders"].Ensure("id", std::to_string(id));
    // A gift never makes things worse: the later end and the higher level stay. One he has for
    // good at level 4 keeps both when it is given again for a week.
    border.Merge({{"type", row.Type},
                  {"due", std::max(border["due"].Long(), until)},
                  {"level", std::max(border["level"].Int(), 1)}});
    // What he wears already may last longer now, and its status with it.
    if (isWorn || border["dress"].Bool()) Wear(player, row);
    player.Push("push.border.update", border);
    // The new end may be nearer than the one the timer waits for, or the old one may have moved.
    AwaitRunOut(player);
}

void GiveDecorationsFrom(DevPlayer& player, IndividuationGetView_JumpType source, int64_t until) {
    // Comefrom lists sources parted by '|', and the first number of each is the source itself:
    // "3;7|5" stands for the sources 3 and 5.
    for (const IndividuationConfigLine& row : IndividuationConfig::DataList())
        for (const std::string_view entry : Split(row.Comefrom, '|'))
            if (const auto numbers = ParseNumbers(entry, ';'); !numbers.empty() && numbers[0] == int32_t(source))
                GiveDecoration(player, row.Id, /*isWorn=*/false, until);
}

void GiveLordImage(DevPlayer& player, int32_t id) {
    DevValue& image = player["image_array"].Get("image_id", id);
    // Set before the push, so the client learns that the image is his for good.
    image["end_time"] = int64_t(-1);
    WearImage(player, id);
    player.Push("push.lord.image.update", image);
}

void AddDecorationHandlers(DevServer& server) {
    server.On("login", TidyDecorations);
    server.On("login", AwaitRunOut);
    server.On("decoration.over", TakeOffWhatRanOut);
    server.On("login", TakeOffImageThatRanOut);
    server.Handle("border.active", ActivateDecoration);
    server.Handle("color.border", ColorSkin);
    server.Handle("compose.new.border", CombineBadge);
    server.Handle("level.up.border", LevelSkin);
    server.Handle("recycle.border", RecycleItems);
    server.Handle("skin.recycle.config", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"skin_recycle", player.Kept["recycle"]}};
    });
    server.Handle("lord.image.choose", ChooseImage);
}
