// Texts and config tables. A text file has a key and its text in each line, where \n is a line break; lines that start
// with # are comments. Each feature has a file of its own for each language: content/texts/en/city/items.txt.

#include <set>

#include "app/localization/LocalizationService.h"
#include "app/platform/SystemLanguageExtension.h"
#include "assets/resources/SpecialDirectories.h"
#include "engine/core/OrderedMap.h"
#include "engine/io/Md5.h"
#include "engine/text/Parse.h"
#include "net/MainCdnUrlRoot.h"
#include "tools/pack/PackSteps.h"
#include "tools/pack/TableReferences.h"
#include "tools/pack/TableRows.h"

namespace {

using Texts = OrderedMap<std::string, std::string>;  // by key

// Adds to the texts of the files before it, so a key that two files of a language share is told at
// the second, and the first text stays. A line with a problem is left out, and the rest are still
// read.
void ReadTextFile(PackRun& run, const std::string& path, Texts& texts) {
    const std::string file = run.Read(path);
    int line = 0;
    for (std::string_view text : Split(file, '\n')) {
        ++line;
        if (text.empty() || text[0] == '#') continue;
        const size_t end = text.find(' ');
        const std::string key(text.substr(0, end));
        // Either there is no blank at all, or nothing follows it.
        if (end == text.npos || end + 1 == text.size())
            run.Complain(path, line, key + " has no text");
        else if (texts.Has(key))
            run.Complain(path, line, key + " is there already");
        else if (text.back() == '\\')  // the player would see it
            run.Complain(path, line, "a text can't end in a backslash");
        else
            texts[key] = text.substr(end + 1);
    }
}

Texts ReadTexts(PackRun& run, const std::string& language) {
    Texts texts;
    for (const std::string& path : run.FilesIn("texts/" + language)) ReadTextFile(run, path, texts);
    return texts;
}

// A translation must have the same placeholders as the English text.
void CheckTranslation(PackRun& run, const std::string& language, const Texts& texts, const Texts& english) {
    for (const std::string& key : texts.Keys()) {
        if (!english.Has(key)) {
            run.Complain("texts/" + language, 0, key + " has no English text");
            // Without an English text there is nothing to compare with.
            continue;
        }
        const std::string text = texts.Get(key), original = english.Get(key);
        // The closing brace isn't part of the search, so that {0:N2} counts as {0 too. Only
        // whether a placeholder occurs is compared, not how often or in which order.
        for (const char* place : {"{0", "{1", "{2", "{3", "{4", "{5", "{6", "{7", "{8", "{9"})
            if ((text.find(place) == text.npos) != (original.find(place) == original.npos))
                run.Complain("texts/" + language, 0, key + ": only one of it and the English text has " + place + "}");
    }
}

// The languages whose folders don't ship with the client.
std::set<std::string> DownloadedLanguages(PackRun& run) {
    std::set<std::string> languages;
    for (const std::string& path : run.FilesIn("texts")) {
        // The folder below texts/: texts/en/city/items.txt gives en. The set keeps a language
        // once, however many files it has.
        const std::string language(Split(path, '/')[1]);
        if (!SystemLanguageExtension::IsSupported(language))
            run.Complain(path, 0, "the game doesn't speak " + language);
        else if (!LocalizationServiceSpec::IsAtLocal(language))
            languages.insert(language);
    }
    return languages;
}

}  // namespace

// The English keys set the order of all that is written here: line n of a .lang file is the text
// for line n of indexer.lang. The keys are also left in run.textKeys, which PackTables needs for
// its check of references.
void PackTexts(PackRun& run) {
    const std::string folder = LocalSpecialDirectorySpec::LangFolder;
    const Texts english = ReadTexts(run, "en");
    const std::vector<std::string> keys = english.Keys();
    run.textKeys = {keys.begin(), keys.end()};
    const auto linesOf = [&](const std::string& language) {  // what isn't translated is shown in English
        const Texts texts = language == "en" ? english : ReadTexts(run, language);
        CheckTranslation(run, language, texts, english);
        std::string lines;
        // Each key gets a line, translated or not, or all lines after it would belong to the wrong
        // keys. A text has no real line break in it, as the files were split there.
        for (const std::string& key : keys) lines += texts.Get(key) + "\n";
        return lines;
    };
    for (std::string_view language : LocalizationServiceSpec::ShippedLanguages)
        run.AddFile(Format("{0}text_{1}.lang", folder, language), linesOf(std::string(language)));
    std::string digests;
    for (const std::string& language : DownloadedLanguages(run)) {
        std::string lines = linesOf(language);
        // Taken before the lines are moved away. The digest is the name of the download, and
        // langmd5.txt tells it for each language.
        const std::string digest = Md5Text(lines);
        digests += language + " " + digest + "\n";
        run.AddDownload(PublishedPath("lang/") + digest, std::move(lines));
    }
    run.AddFile(folder + "langmd5.txt", std::move(digests));
    std::string lines;
    for (const std::string& key : keys) lines += key + "\n";
    run.AddFile(folder + "indexer.lang", std::move(lines));
}

void PackTables(PackRun& run) {
    std::vector<TableText> tables;
    for (const std::string& path : run.FilesIn("tables")) {
        const std::string name(Split(Split(path, '/')[1], '.')[0]);  // tables/NAME.json or tables/NAME/FEATURE.json
        const TableInfo* table = ConfigDb::FindTable(name);
        if (!table) {
            run.Complain(path, 1, "there is no table " + name);
            continue;
        }
        // Only the last table is compared, so the files of one table must follow each other.
        if (tables.empty() || tables.back().table != table) tables.push_back({table, {}});  // X.json, then X/*.json
        tables.back().AddRows(path, run.Read(path), run.problems);
    }

    // After all files are read, as a row can refer to a table that comes later.
    CheckReferences(tables, run.textKeys, run.problems);
    for (const TableText& table : tables) CheckRows(table, run.problems);

    const std::string folder = std::string(LocalSpecialDirectorySpec::ConfigFolder) + "ConfigDb/";
    const std::string noRows(4, '\0');
    // Each known table gets a file, even if content/tables/ has nothing for it. The loop below
    // adds those with rows again, so it must come second.
    for (const TableInfo& table : ConfigDb::Tables()) run.AddFile(folder + table.name + ".cfg", noRows);
    for (const TableText& table : tables)
        run.AddFile(folder + table.table->name + ".cfg", PackTable(table, run.problems));
}
