/*
 * Turns the command line into an Options value, or throws std::invalid_argument with a text for
 * the player at the first thing it can't accept. Parse() reads the arguments from left to right,
 * checks the names of stage and player when all are read, and then derives the settings that
 * follow from the stage.
 */
#include "app/Options.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "devserver/DevData.h"
#include "engine/text/Parse.h"

namespace {

// Null unless it is an option that takes no value.
bool Options::* FlagNamed(std::string_view name) {
    // Pointers to members let Parse() switch on whichever flag was named with one statement. A new
    // flag needs a line here and one in Help().
    if (name == "--headless") return &Options::headless;
    if (name == "--map") return &Options::map;
    if (name == "--tools") return &Options::tools;
    if (name == "--help") return &Options::help;
    if (name == "--fresh") return &Options::fresh;
    return nullptr;
}

}  // namespace

// Help() and the message in CheckNames() spell these names out again, so a new stage has to be
// added there too.
const std::vector<std::string>& Options::Stages() {
    static const std::vector<std::string> stages{"window", "login", "home", "map", "tower", "battle"};
    return stages;
}

const char* Options::Help() {
    return "Starts the client against the game server that comes with it.\n"
           "\n"
           "  --server HOST:PORT   play on another server; --player, --fresh and --late then do nothing\n"
           "  --player KIND        play as the new, the settled (default) or the veteran player; each keeps what\n"
           "                       he has reached\n"
           "  --fresh              delete what this player has done, and start anew\n"
           "  --late SECONDS       delay each reply, as on a phone's connection: 0.7, for example\n"
           "  --headless           without a window\n"
           "  --map                start on the world map instead of in the towers\n"
           "  --tools              add a button at the lower edge that opens the developers' windows\n"
           "  --until STAGE        start as a new installation, and end on reaching window, login, home, map,\n"
           "                       tower or battle\n"
           "  --help               this text\n";
}

// 0 is accepted. The field changes only after the check, so a refused text leaves it as it was.
void Options::SetLate(const std::string& seconds) {
    const std::optional<double> number = ParseNumber<double>(seconds);
    if (!number || *number < 0) throw std::invalid_argument(seconds + " is no number of seconds");
    late = *number;
}

// Cuts at the last colon, so a host may contain some itself: "::1:9933" gives the host "::1" and
// the port 9933. Port 0 stands for a missing or unreadable number, so "host", "host:" and "host:x"
// are all refused, as is ":9933" for its empty host.
void Options::SetServer(const std::string& endpoint) {
    const size_t colon = endpoint.rfind(':');
    port = colon == endpoint.npos ? 0 : NumberOrZero<uint16_t>(endpoint.substr(colon + 1));
    server = endpoint.substr(0, colon);
    if (server.empty() || port == 0) throw std::invalid_argument(endpoint + " is no HOST:PORT");
}

// No stage is fine, but the player's name is checked even if another server is used, where it has
// no effect.
void Options::CheckNames() const {
    if (!until.empty() && !std::count(Stages().begin(), Stages().end(), until))
        throw std::invalid_argument("there is no stage " + until + ": it is window, login, home, map, tower or battle");
    if (!DevData::IsKind(player))
        throw std::invalid_argument("there is no player " + player + ": it is new, settled or veteran");
}

Options Options::Parse(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        // Moves the loop's own index on, so the value isn't read as an option afterwards. It takes
        // whatever comes next: "--player --map" makes "--map" the player's name, which
        // CheckNames() then refuses.
        const auto value = [&] {  // the next argument
            ++i;
            if (i == count) throw std::invalid_argument(name + " needs a value");
            return std::string(arguments[i]);
        };
        if (const auto flag = FlagNamed(name))
            options.*flag = true;
        else if (name == "--late")
            options.SetLate(value());
        else if (name == "--player")
            options.player = value();
        else if (name == "--until")
            options.until = value();
        else if (name == "--server")
            options.SetServer(value());
        else if (name.starts_with("--") || name.find(':') == name.npos)  // a game launcher passes "uid:7" for the login
            throw std::invalid_argument("there is no option " + name + "; --help lists them");
    }
    // Waits until the loop is done, because an option given twice counts with its last value.
    options.CheckNames();
    // A start that is to end on the map has to go there first, as if --map had been given. The
    // battle has no option of its own and follows from the stage alone.
    if (options.until == "map") options.map = true;
    options.battle = options.until == "battle";
    return options;
}
