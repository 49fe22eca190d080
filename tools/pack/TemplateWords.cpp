/*
 * Cuts content text into smaller pieces. A list of entries is flat, and depth alone tells what
 * stands under what, so a tree is a run of neighbours; the spans view the caller's entries and
 * must not outlive them. Names and words are cut from an entry's text as copies.
 */
#include "tools/pack/TemplateWords.h"

#include "engine/text/Parse.h"

size_t LengthOfTree(TemplateSource entries, size_t at) {
    // The entry itself counts, so the result is at least 1 and SplitAtRoots moves on each time.
    size_t end = at + 1;
    while (end < entries.size() && entries[end].depth > entries[at].depth) ++end;
    return end - at;
}

std::vector<TemplateSource> SplitAtRoots(const std::vector<ContentEntry>& entries) {
    std::vector<TemplateSource> sources;
    for (size_t at = 0; at < entries.size(); at += sources.back().size())
        sources.push_back(TemplateSource(entries).subspan(at, LengthOfTree(entries, at)));
    return sources;
}

std::string NameOfEntry(const ContentEntry& entry) {
    const size_t equals = entry.words.find(" = ");
    return equals == std::string::npos ? entry.words
                                       : std::string(Trim(std::string_view(entry.words).substr(0, equals)));
}

std::vector<std::string> SpreadName(const std::string& pattern) {
    size_t open = pattern.find('['), dash = pattern.find('-', open), close = pattern.find(']', open);
    if (open == pattern.npos || close == pattern.npos || dash > close) return {pattern};
    auto first = ParseNumber<int>(std::string_view(pattern).substr(open + 1, dash - open - 1));
    auto last = ParseNumber<int>(std::string_view(pattern).substr(dash + 1, close - dash - 1));
    std::vector<std::string> names;
    // An unreadable first number counts as 1; an unreadable last one counts as 0, which gives no
    // names.
    for (int i = first.value_or(1); i <= last.value_or(0); ++i)
        for (const std::string& rest : SpreadName(pattern.substr(close + 1)))
            names.push_back(pattern.substr(0, open) + std::to_string(i) + rest);
    return names;
}

std::vector<std::string> SplitWords(std::string_view text) {
    std::vector<std::string> words(1);
    bool quoted = false;
    for (char c : text) {
        // Quotes stay in the word; an unclosed one takes in the rest.
        quoted ^= c == '"';
        if (c != ' ' || quoted)
            words.back() += c;
        else if (!words.back().empty())
            words.emplace_back();
    }
    if (words.back().empty()) words.pop_back();
    return words;
}
