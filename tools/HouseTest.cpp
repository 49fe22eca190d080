// The sources keep the order that ARCHITECTURE.md describes.

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>

#include "engine/test/EngineTest.h"

namespace {

// Calls `visit` with the path from the root and the lines of each source and header.
template <class Visit>
void ForEachSourceFile(Visit visit) {
    namespace fs = std::filesystem;
    // The root's length is cut from each path, so visitors get "engine/object/Node.h" with no
    // slash in front. That needs a root that ends in a slash, and the prefixes in FloorOf rely on
    // it.
    const fs::path root = SourcePath("");
    // The iterator is held by hand because disable_recursion_pending has to be called on it. Files
    // come in no set order, so a visitor may not count on one.
    for (fs::recursive_directory_iterator entry(root), end; entry != end; ++entry) {
        const std::string path = entry->path().string().substr(root.string().size());
        // Whole paths are compared, so only folders directly under the root are left out. This
        // must come before the check of endings, which passes over folders.
        if (path == "build" || path == "content" || path == ".git") entry.disable_recursion_pending();
        if (!path.ends_with(".h") && !path.ends_with(".cpp")) continue;
        std::vector<std::string> lines;
        std::ifstream file(entry->path());
        for (std::string line; std::getline(file, line);) lines.push_back(line);
        visit(path, lines);
    }
}

// A file may include what is on its own floor or below, and 0 is the lowest. Only the beginning
// counts, so the rest of an include line will do, closing quote and all. A longer prefix has to
// stand before the shorter one that it refines: "config/types/" gives 2 and the rest of "config/"
// 3, but swapped, both would give 3.
int FloorOf(std::string_view path) {
    constexpr int features = 4;
    // clang-format off
    constexpr std::pair<std::string_view, int> floors[] = {  // the first that fits
        {"engine/", 0},
        {"foundation/", 1},
        {"assets/content/", 3},
        {"app/", 2}, {"assets/", 2}, {"config/types/", 2},
        {"scene/home/CityLayer", features}, {"scene/home/HomeLayer", features}, {"scene/home/VisitLayer", features},
        {"config/", 3}, {"login/", 3}, {"net/", 3}, {"scene/", 3}, {"ui/", 3},
        {"devserver/", 5}, {"tools/", 5},
    };
    // clang-format on
    for (const auto& [folder, floor] : floors)
        if (path.starts_with(folder)) return floor;
    // A folder without a line in the list counts as a feature, so "city/" is on floor 4.
    return features;
}

bool IsOfTests(std::string_view path) {
    return path.ends_with("Test.h") || path.ends_with("Test.cpp") || path.ends_with("Bench.cpp") ||
           path.ends_with("Fuzz.cpp") || path.find("/test/") != path.npos;
}

// Outside the tests, headers are held to the floors everywhere, but .cpp files only on floors 0
// and 1. A header in "ui/" (3) that includes one from "city/" (4) fails; the other way round
// passes.
TEST(HouseTest, IncludesPointDown) {
    constexpr std::string_view include = "#include \"";
    int checked = 0;
    ForEachSourceFile([&](const std::string& path, const std::vector<std::string>& lines) {
        const bool mayCallUpwards = path.ends_with(".cpp") && FloorOf(path) > FloorOf("foundation/");
        if (IsOfTests(path) || mayCallUpwards) return;
        for (const std::string& line : lines) {
            if (!line.starts_with(include)) continue;
            ++checked;
            if (FloorOf(line.substr(include.size())) > FloorOf(path)) ADD_FAILURE() << path << " reaches up: " << line;
        }
    });
    // With a wrong root, or includes spelled in another way, the test would otherwise pass without
    // having looked at anything.
    EXPECT_GT(checked, 0);
}

// The name that follows one of these words at the line's start, where it is defined and not just declared.
std::string DefinedName(std::string_view line, std::initializer_list<std::string_view> words) {
    line = line.substr(0, line.find("  //"));
    line = line.substr(0, line.find_last_not_of(' ') + 1);
    // The first word that fits decides, so "class [[nodiscard]] " has to come before "class ", or
    // the name would be "[[nodiscard]]".
    for (std::string_view word : words) {
        if (!line.starts_with(word)) continue;
        const std::string_view rest = line.substr(word.size()), name = rest.substr(0, rest.find_first_of(" <;"));
        // "class Node;" only declares. "struct Point { int x; };" ends in a semicolon as well, but
        // its brace shows that it defines.
        const bool onlyDeclares = line.ends_with(';') && line.find('{') == line.npos;
        // A name with "<" right behind it is a specialization, and several of those may share the
        // name of their template.
        return onlyDeclares || rest.substr(name.size()).starts_with('<') ? "" : std::string(name);
    }
    return "";
}

// Two classes of one name link without a word, and one's code then runs on the other's memory. The format keeps what
// stands directly in a namespace at the start of its line.
TEST(HouseTest, NoClassIsDefinedTwice) {
    std::map<std::string, std::string> homes;
    ForEachSourceFile([&](const std::string& path, const std::vector<std::string>& lines) {
        if (path.ends_with("Fuzz.cpp")) return;  // programs of their own
        // The prefixes of the open namespaces, innermost last. The empty one at the bottom is the
        // global namespace and is never popped, so back() is always valid. An unnamed namespace is
        // called by its file's path, as in "tools/ViewsTest.cpp::NamedTemplate", so equal names in
        // the unnamed namespaces of two files don't clash.
        std::vector<std::string> scopes{""};
        for (size_t i = 0; i < lines.size(); ++i) {
            const std::string& line = lines[i];
            if (line.starts_with("namespace ") && line.ends_with("{"))
                scopes.push_back(scopes.back() + (line == "namespace {" ? path : DefinedName(line, {"namespace "})) +
                                 "::");
            // The end of a namespace of one line has no comment.
            const bool ends = line.starts_with("}  // namespace") ||
                              (line == "}" && i >= 2 && lines[i - 2].starts_with("namespace "));
            if (ends && scopes.size() > 1) scopes.pop_back();
            const std::string name =
                DefinedName(line, {"class [[nodiscard]] ", "struct [[nodiscard]] ", "class ", "struct "});
            if (name.empty()) continue;
            // emplace leaves an entry that is already there, so this is the first file seen with
            // the name. A second definition in the same file, as in two branches of an #if, is no
            // failure.
            const auto home = homes.emplace(scopes.back() + name, path).first;
            if (home->second != path)
                ADD_FAILURE() << home->first << " stands in " << home->second << " and in " << path;
        }
    });
    // One class that must be found shows that the search works. If it were missing, [] would add
    // an empty path and the comparison would fail.
    EXPECT_EQ(homes["Node"], "engine/object/Node.h");
}

// Only "static " at the very start of a line counts, so indented statics in classes and functions
// pass.
TEST(HouseTest, WhatOnlyItsFileUsesIsInAnUnnamedNamespace) {
    int checked = 0;
    ForEachSourceFile([&](const std::string& path, const std::vector<std::string>& lines) {
        if (!path.ends_with(".cpp")) return;
        ++checked;
        for (const std::string& line : lines) EXPECT_FALSE(line.starts_with("static ")) << path << ": " << line;
    });
    EXPECT_GT(checked, 0);
}

// Whether the line has all parts of the look, between which "..." stands for anything.
bool HasLook(std::string_view line, std::string_view look) {
    constexpr std::string_view anything = "...";
    // Each part is sought behind the end of the one before, so their order counts:
    // "npos;...replace(" fits "at != s.npos; s.replace(at" but not "s.replace(at, 1, t); at =
    // s.npos;". Taking the first place for a part leaves the most room for those after it, so no
    // other place needs trying.
    for (size_t gap; (gap = look.find(anything)) != look.npos; look.remove_prefix(gap + anything.size())) {
        const size_t at = line.find(look.substr(0, gap));
        if (at == line.npos) return false;
        line.remove_prefix(at + gap);
    }
    return line.find(look) != line.npos;
}

// Looks are sought line by line, so a call broken over two lines goes unseen. This file holds all
// the looks itself and is passed over because its name ends in "Test.cpp".
TEST(HouseTest, WhatHasAWayOfItsOwnIsWrittenSo) {
    struct OldWay {
        // An empty place equals no path, so such a look may stand nowhere outside the tests.
        std::string_view look, place, now;  // `place`: where alone it may stand
    };
    constexpr OldWay all[] = {
        {"PageWaiting::Until(*", "net/Command.cpp", "Command::Loading"},
        {"ShowWaitingInterfaceWhenLag = true", "", "Command::Waiting"},
        {"bool isLookedAt", "", "Command::Loading, which finds it out by itself"},
        {"Format(Lang::GetString(", "", "Lang::GetString(key, values...)"},
        {"\"single_colon\"", "app/localization/Lang.cpp", "Lang::Labelled(label, value)"},
        {"GetNode()->SetActive(", "", "Component::SetActive"},
        {"ntended: ", "", "the reason alone, or no comment"},
        {"Systems().Player()->PlayerInfo", "player/models/PlayerModel.cpp", "Me()"},
        {"Systems().Item()->BagItemManager()", "city/items/bag/BagItemMgr.cpp", "Bag()"},
        {"Systems().Session()->User()", "login/session/SessionSystem.cpp", "User()"},
        {"Systems().Player()->DataConfig", "player/config/DataConfigModel.cpp", "Tuning()"},
        {"Systems().Building()->DataProvider()", "city/buildings/BuildingDataProvider.cpp", "City()"},
        {"Systems().Hero()->HeroListManager", "heroes/core/HeroListMgr.cpp", "OwnHeroes()"},
        {"Systems().Resource()->Model", "city/resources/ResourceModel.cpp", "Resources()"},
        {"Systems().Scene()->SceneContext()", "scene/core/SceneContext.cpp", "Scenes()"},
        {"Systems().Queue()->Controller()", "city/queues/QueueSystem.cpp", "Queues()"},
        {"Systems().Player()->UnlockDataProvider", "player/config/UnlockDataProvider.cpp", "Unlocks()"},
        {"Systems().BuffComputation()->GetGameEffectGeneralProvider()", "effects/GameEffectGeneralProvider.cpp",
         "GameEffects()"},
        {"Systems().Player()->MasterApprenticeCtrl", "player/friends/mentors/MasterApprenticeCtrl.cpp", "Mentors()"},
        {"Systems().Player()->ToySoldierDataProvider", "activities/alliances/toysoldierhq/ToySoldierDataProvider.cpp",
         "ToySoldiers()"},
        {"Systems().Setting()->GetChatShieldDataController()", "settings/blocklist/ChatShieldDataController.cpp",
         "BlockList()"},
        {"Systems().Vip()->DataProvider", "progression/vip/VipDataProvider.cpp", "VipData()"},
        {"Systems().Setting()->AccountBindProvider", "settings/account/AccountBindDataProvider.cpp", "BoundAccounts()"},
        {"ParseNumber<...).value_or(0)", "engine/text/Parse.h", "NumberOrZero"},
        {"npos;...replace(", "engine/text/Parse.cpp", "Replaced"},
        {"<= '9'", "engine/text/Utf.h", "IsDigit"},
        {"std::tolower", "", "LowerAscii"},
        {"ContainsKey(... = ...EnsureGetLong(... / 1000", "", "SFSObject::TakeSeconds"},
        {"IsNewUnlockLevelUnlocked(...true)", "player/config/UnlockDataProvider.cpp", "CheckUnlocked"},
        {"PackOffers::Ask(...Lang::GetSome", "", "PackOffers::AskToGet"},
        {"Tuning().IAPIntergrationModel.Switch", "progression/purchases/PackOffers.cpp", "PackOffers::AreOffered"},
        {"SetHotImageId(...DisplayPoster", "activities/framework/ActivitySkins.cpp", "ShowFestivalPoster"},
        {"Override::Warning : EnumTextStyleColorOverride::None", "ui/style/StyleIds.h", "WarnIf"},
        {"Override::None : EnumTextStyleColorOverride::Warning", "", "WarnIf"},
    };
    ForEachSourceFile([&](const std::string& path, const std::vector<std::string>& lines) {
        if (IsOfTests(path)) return;
        for (const std::string& line : lines)
            for (const OldWay& old : all)
                if (path != old.place && HasLook(line, old.look))
                    ADD_FAILURE() << path << " should use " << old.now << ": " << line;
    });
}

// A window may close before its reply comes, and its callback dies with it. So its system sends the request.
TEST(HouseTest, FilesOfViewsMakeNoRequests) {
    constexpr std::string_view ofView = "OnBind(Binder&";
    // The blank or parenthesis before "Command(" keeps out longer names that merely end in it,
    // such as "SendCommand(".
    constexpr std::string_view requests[] = {" Command(", "(Command(", " Command command(", "Make<...Command>(",
                                             "Make<...Cmd>("};
    int views = 0;
    ForEachSourceFile([&](const std::string& path, const std::vector<std::string>& lines) {
        const auto hasView = [&](const std::string& line) { return line.find(ofView) != line.npos; };
        // One view makes the whole .cpp count, so helpers beside it may not make requests either.
        if (IsOfTests(path) || !path.ends_with(".cpp") || std::ranges::none_of(lines, hasView)) return;
        ++views;
        for (const std::string& line : lines)
            for (std::string_view request : requests)
                if (HasLook(line, request)) ADD_FAILURE() << path << " should let its system send: " << line;
    });
    EXPECT_GT(views, 0);
}

TEST(HouseTest, CommentsNameFilesThatAreThere) {
    // With the slash in front, "Node.h" fits "/engine/object/Node.h" but not a file called
    // "ListNode.h".
    std::vector<std::string> paths;
    std::vector<std::pair<std::string, std::string>> named;  // where, and what
    // The \b keeps "page.html" from being read as "page.h".
    const std::regex file(R"([\w/]+\.(h|cpp)\b)");
    ForEachSourceFile([&](const std::string& path, const std::vector<std::string>& lines) {
        paths.push_back("/" + path);
        for (const std::string& line : lines) {
            const size_t comment = line.find("// ");
            if (comment == line.npos ||
                (line.find(".h", comment) == line.npos && line.find(".cpp", comment) == line.npos))
                continue;
            for (std::sregex_iterator each(line.begin() + static_cast<ptrdiff_t>(comment) + 3, line.end(), file), end;
                 each != end; ++each)
                named.emplace_back(path, "/" + each->str());
        }
    });
    EXPECT_GT(named.size(), 0u);
    // This waits until the walk is over, as a comment may name a file that is visited later.
    for (const auto& [path, name] : named)
        EXPECT_TRUE(std::ranges::any_of(paths, [&](const std::string& each) { return each.ends_with(name); }))
            << path << " names " << name;
}

// The texts whose keys stand in the code.
std::vector<std::string_view> TextsNamedIn(std::string_view code,
                                           const std::map<std::string, std::string, std::less<>>& texts) {
    constexpr std::string_view ofKeys = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz";
    // These views point into the map, which must outlive them unchanged.
    std::vector<std::string_view> named;
    // Looks up each unbroken run of these letters: GetString("free_1") has GetString and free_1.
    // At the end of the code the min turns npos into the size, from where the next search finds
    // nothing. A key that stands twice gives its text twice, which the count of quotes in the test
    // below needs.
    for (size_t at = 0, end = 0; (at = code.find_first_of(ofKeys, end)) != code.npos;) {
        end = std::min(code.find_first_not_of(ofKeys, at), code.size());
        if (const auto text = texts.find(code.substr(at, end - at)); text != texts.end()) named.push_back(text->second);
    }
    return named;
}

// How a text begins, in so many letters and without half a word.
std::string BeginningOf(std::string_view text, size_t room) {
    constexpr std::string_view cut = "...";
    if (text.size() <= room) return std::string(text);
    // The room includes the dots. For "You have won a prize" and a room of 12, the last blank up
    // to position 9 is at 8, which gives "You have...", 11 letters.
    return std::string(text.substr(0, text.rfind(' ', room - cut.size()))).append(cut);
}

// Behind a key that says nothing, or above its statement, stands how the English text begins: // "Free", "You have..."
// With KEL_RETELL=1, new beginnings are written into the sources, but for comments that tell only some of the texts.
TEST(HouseTest, CommentsTellTheTextsBehindKeys) {
    std::map<std::string, std::string, std::less<>> texts;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(SourcePath("content/texts/en"))) {
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);)
            if (const size_t blank = line.find(' '); blank != line.npos)
                texts[line.substr(0, blank)] = line.substr(blank + 1);
    }
    constexpr std::string_view opening = "// \"", between = "\", \"", cut = "...";
    constexpr size_t longest = 50, columns = 120;
    // Only whether the variable is set counts, so KEL_RETELL=0 turns this on too.
    const bool retells = std::getenv("KEL_RETELL");
    int checked = 0;
    ForEachSourceFile([&](const std::string& path, std::vector<std::string> lines) {
        if (IsOfTests(path)) return;
        bool isRetold = false;
        for (size_t i = 0; i < lines.size(); ++i) {
            std::string& line = lines[i];
            const size_t comment = line.find(opening);
            if (comment == line.npos || !line.ends_with('"')) continue;
            std::string code = line.substr(0, comment);
            // A comment alone on its line tells about the statement below it, which is gathered up
            // to a line that ends in ";", "{" or "}".
            if (code.find_first_not_of(' ') == code.npos)
                for (size_t next = i + 1; next < lines.size(); ++next) {
                    code += lines[next].substr(0, lines[next].find("  //"));
                    if (code.find_last_of(";{}") == code.size() - 1) break;
                }
            const std::vector<std::string_view> named = TextsNamedIn(code, texts);
            if (named.empty()) continue;
            // Two quotes for each key mean that the nth text belongs to the nth key, and only then
            // may named[nth] be used below. A comment with "Free", "You have..." has 4 quotes, so
            // it tells all when the code names two keys.
            const bool tellsAll = std::ranges::count(line.substr(comment), '"') == std::ssize(named) * 2;
            // In a line that is just // "Free", "You have..." the texts start at 4 and 12. The
            // second ends before the closing quote at 23, and the step over it leads to 27, beyond
            // the line's 24 letters, which ends the loop.
            for (size_t at = comment + opening.size(), nth = 0; at < line.size(); ++nth) {
                std::string text = line.substr(at, std::min(line.find(between, at), line.size() - 1) - at);
                const auto isSo = [&](std::string_view whole) {
                    return whole == text ||
                           (text.ends_with(cut) && whole.starts_with(text.substr(0, text.size() - cut.size())));
                };
                if (retells && tellsAll && std::ranges::none_of(named, isSo)) {
                    // The new text gets what the rest of the line leaves of 120 columns, but at
                    // most 50. In a line of 100 with an old text of 10, the rest is 90 and the
                    // room 30.
                    const size_t others = line.size() - text.size();
                    const std::string now = BeginningOf(named[nth], std::min(longest, columns - others));
                    line.replace(at, text.size(), now);
                    // The check below, through isSo, and the step to the next text both need the
                    // text as it now stands in the line.
                    text = now;
                    isRetold = true;
                }
                EXPECT_TRUE(std::ranges::any_of(named, isSo))
                    << path << ":" << i + 1 << " tells another text: " << text;
                at += text.size() + between.size();
                ++checked;
            }
        }
        if (!isRetold) return;
        std::ofstream file(SourcePath(path));
        for (const std::string& line : lines) file << line << '\n';
    });
    EXPECT_GT(checked, 1000);
}

}  // namespace
