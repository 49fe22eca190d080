/*
 * Turns the server's log into one text for the alliance's tab. LogOf walks through the lines in
 * the order received; for each, LogLine looks up the text by the line's key and fills it with the
 * line's arguments. How an argument is written depends on its type: an array lists goods, an
 * object gives durations, and a plain value is a text or a number of minutes.
 */
#include "activities/alliances/boatrace/BoatRaceLog.h"

#include "app/localization/Lang.h"
#include "app/localization/TimeTexts.h"
#include "city/items/ItemModel.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/math/Round.h"
#include "net/data/SFSObject.h"
#include "player/friends/SocialPlayerModel.h"
#include "ui/richtext/AsTyped.h"

namespace BoatRace {

namespace {

// "After {0} {0:minute|minutes} at sea: {1}"
bool IsAboutTime(std::string_view key) { return key == "165193" || key == "165193_1"; }

std::string MinutesText(const SFSValue& seconds) {
    // Rounded, but at least 1: 100 seconds give 2 minutes, and 20 seconds give 1 rather than 0.
    return std::to_string(std::max(Round32(seconds.ToInt() / 60.0), 1));
}

std::string GoodsText(const SFSArray& records) {
    std::string goods;
    for (const SFSObject& record : records.Objects()) {
        const Ref<ItemInfo> item =
            RewardItemFactory::CreateItemInfoByItemSFSObj(record.GetSFSObject("value"), /*isMyGotReward=*/false);
        // A record that yields no item is left out. The separator depends on the text so far, so a
        // skipped first record leaves no stray comma.
        if (!item || item->IsEmpty()) continue;
        if (!goods.empty()) goods += Lang::Comma();
        goods += Format("{0} x {1}", item->Name(), item->Count.Value());
    }
    return goods;
}

std::string DurationsText(const SFSObject& times) {
    std::string text;
    for (const SFSValue& time : times)
        if (IsAboutTime(time.Key())) text += TimeHelper::GetTimeDescriptionBySeconds(time.ToInt());
    return text;
}

std::string ArgumentText(const SFSValue& argument, bool isTime) {
    if (argument.Is<SFSArray>()) return GoodsText(argument.As<SFSArray>());
    if (argument.Is<SFSObject>()) return DurationsText(argument.As<SFSObject>());
    return isTime ? MinutesText(argument) : AsTyped(argument.ToUtfString());
}

// A festival's line, such as "165193_1", may have no text of its own.
std::string TextOfLine(std::string_view key) {
    // Without a festive text, the part from the last underscore is cut off: "165193_1" falls back
    // to "165193". A key without an underscore is looked up whole.
    const std::string festive = Lang::Find(key);
    return festive.empty() ? Lang::GetString(key.substr(0, key.rfind('_'))) : festive;
}

std::string LogLine(const SFSValue& line) {
    std::vector<std::string> arguments;
    for (const SFSValue& argument : line.Elements()) {
        const bool isTime = arguments.empty() && IsAboutTime(line.Key());  // only the first one
        arguments.push_back("[color=FFB1FFAE]" + ArgumentText(argument, isTime) + "[/color]");
    }
    return FormatTexts(TextOfLine(line.Key()), {arguments.begin(), arguments.end()}) + "\n";
}

}  // namespace

std::string LogOf(const SFSArray& lines) {
    std::string log;
    for (const SFSObject& each : lines.Objects())
        for (const SFSValue& line : each) log += LogLine(line);
    return log;
}

}  // namespace BoatRace
