/*
 * Turns the game's square-bracket markup into the engine's tags and notes at which vertices
 * pictures and links stand. Parse first drops the underline tags, then a Parser goes from one '['
 * to the next: Flush copies plain text, Replace swaps a tag, and both keep the output's length and
 * the place map in step. Opening tags wait on a stack until their closing tag, which for images
 * and links writes the list entry. A ParseError gives up the whole text. ParseDirect reads engine
 * tags instead, and takes out the links before it looks for images, because removing them moves
 * what follows.
 */
#include "ui/richtext/UIRichTextParser.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/core/Log.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"

namespace {

enum class ParseType { Color, Link, Image };

// An opening tag that waits for its closing one. The sizes stay text until then, so a faulty
// number is noticed only at the closing tag.
struct ParseInfo {
    ParseType type;
    std::string color;                // "#" and six digits
    std::string name, width, height;  // of an image, as written
};

// Parse catches this and returns its input; ParseDirect lets it through to the caller.
struct ParseError : std::runtime_error {
    ParseError() : std::runtime_error("RichText Parse Error") {}
};

int32_t FirstVertexOf(size_t units) { return static_cast<int32_t>(units) * UIRichTextParser::VerticesPerUnit; }

// The first character, the '#', is skipped, and full alpha is added below the colour: "#00ff00"
// becomes 0x00ff00ff. If no hex digit follows the '#', rgb stays 0, which is black.
Color ReadColor(const std::string& parameter) {
    uint32_t rgb = 0;
    std::from_chars(parameter.data() + 1, parameter.data() + parameter.size(), rgb, 16);
    return Color::FromHex(rgb << 8 | 0xff);
}

size_t LengthOfUnderlineTag(std::string_view text) {  // that it begins with
    for (std::string_view tag : {"[u]", "[/u]"})
        if (text.starts_with(tag)) return tag.size();
    return 0;
}

// Removes the underline tags and records each step in the place map. For "a[u]b[/u]" it keeps 1
// unit, replaces 3 by none, keeps 1 and replaces 4 by none, and returns "ab".
std::string WithoutUnderlines(const std::string& text, PlaceMap& places) {
    std::string plain;
    size_t copiedEnd = 0;
    for (size_t at = text.find('['); at != text.npos; at = text.find('[', at + 1)) {
        const size_t tag = LengthOfUnderlineTag(std::string_view(text).substr(at));
        if (tag == 0) continue;
        places.Keep(Utf16Length(std::string_view(text).substr(copiedEnd, at - copiedEnd)));
        // The tag is plain ASCII, so its length in bytes is also its length in UTF-16 units.
        places.Replace(tag, 0);
        plain += text.substr(copiedEnd, at - copiedEnd);
        copiedEnd = at + tag;
    }
    places.Keep(Utf16Length(std::string_view(text).substr(copiedEnd)));
    return plain + text.substr(copiedEnd);
}

class Parser {
public:
    Parser(std::string_view text, Vector2 largestImage) : mText(text), mLargestImage(largestImage) {}

    // False when there is no tag.
    bool Run() {
        // A tag that was taken has already moved mCurrent behind itself. One that wasn't must be
        // stepped over, or the same '[' would be found forever.
        for (mCurrent = mText.find('['); mCurrent != mText.npos; mCurrent = mText.find('[', mCurrent))
            if (!TakeTag()) ++mCurrent;
        mCurrent = mText.size();
        // Only a taken tag moves mLast away from 0. This must be read before the last Flush, which
        // moves it to the end of the text.
        const bool hasTag = mLast > 0;
        Flush();
        return hasTag;
    }

    UIRichTextParsed result;
    PlaceMap places;

private:
    bool StandsAt(size_t at, std::string_view word) const { return mText.substr(at, word.size()) == word; }
    size_t Find(char sign, size_t from) const {
        const size_t found = mText.find(sign, from);
        if (found == mText.npos) throw ParseError();
        return found;
    }

    // Copies the text before the tag to the output.
    void Flush() {
        const std::string_view run = mText.substr(mLast, mCurrent - mLast);
        places.Keep(Utf16Length(run));
        mLength += Utf16Length(run);
        result.Text += run;
        mLast = mCurrent;
    }
    // Replaces the tag, up to `end`.
    void Replace(size_t end, const std::string& by = "") {
        // Measures from mLast, not from the tag's start, so text that wasn't flushed is replaced
        // together with the tag.
        places.Replace(Utf16Length(mText.substr(mLast, end - mLast)), Utf16Length(by));
        mLength += Utf16Length(by);
        result.Text += by;
        mLast = mCurrent = end;
    }

    // These return false where another tag, or none, stands.
    bool TakeTag() {
        if (StandsAt(mCurrent, "[/")) return ColorTail() || ImageTail() || LinkTail();
        return ColorHead() || ImageHead() || LinkHead();
    }

    // A value that is too long or has no "]" is no error: the tag stays in the text as it was
    // typed.
    bool ColorHead() {
        constexpr std::string_view head = "[color=";
        constexpr size_t longest = 10;  // "#", eight digits and the "]"
        if (!StandsAt(mCurrent, head)) return false;
        const size_t value = mCurrent + head.size(), end = mText.find(']', value);
        if (end == mText.npos || end >= value + longest) return false;
        std::string digits(mText.substr(value, end - value));
        // Keeps the last six characters, which drops a leading alpha: "ffb1ffae" becomes "b1ffae".
        if (digits.size() > 6) digits = digits.substr(digits.size() - 6);
        Flush();
        Replace(end + 1, "<color=#" + digits + ">");
        mOpen.push_back({ParseType::Color, "#" + digits});
        return true;
    }

    bool ImageHead() {
        constexpr std::string_view head = "[image=";
        if (!StandsAt(mCurrent, head)) return false;
        ParseInfo image{ParseType::Image};
        size_t at = mCurrent + head.size();
        // Reads one value up to its sign and moves behind it. The parts must come in the order
        // name, w, h; as a space ends the name, it can't contain one.
        auto takeParameter = [&](const char* key, char sign) {
            if (!StandsAt(at, key)) throw ParseError();
            at += std::string_view(key).size();
            const size_t end = Find(sign, at);
            const std::string value(mText.substr(at, end - at));
            at = end + 1;
            return value;
        };
        image.name = takeParameter("", ' ');
        image.width = takeParameter("w=", ' ');
        image.height = takeParameter("h=", ']');
        Flush();
        Replace(at);
        mOpen.push_back(image);
        return true;
    }

    bool LinkHead() {
        if (!StandsAt(mCurrent, "[link")) return false;
        const size_t end = Find(']', mCurrent);
        Flush();
        Replace(end + 1);
        mOpen.push_back({ParseType::Link});
        return true;
    }

    // Tags must close in the reverse order of opening, so a colour that ends inside a link it
    // didn't begin in is an error.
    void RequireOpen(ParseType type) {
        if (mOpen.empty() || mOpen.back().type != type) throw ParseError();
    }

    bool ColorTail() {
        constexpr std::string_view tail = "[/color]";
        // With nothing open, a lone "[/color]" stays as text, unlike the other closing tags, which
        // are errors then. This also covers the end of a colour whose opening tag was left as
        // text.
        if (!StandsAt(mCurrent, tail) || mOpen.empty()) return false;
        RequireOpen(ParseType::Color);
        Flush();
        Replace(mCurrent + tail.size(), "</color>");
        mOpen.pop_back();
        return true;
    }

    bool ImageTail() {
        constexpr std::string_view tail = "[/image]";
        if (!StandsAt(mCurrent, tail)) return false;
        RequireOpen(ParseType::Image);
        const ParseInfo& image = mOpen.back();
        const auto width = ParseNumber<float>(image.width), height = ParseNumber<float>(image.height);
        // The height can't be 0, as it divides the width. The test for a finite ratio also refuses
        // values that aren't numbers.
        if (!width || !height || *width < 0 || *height <= 0 || !std::isfinite(*width / *height)) throw ParseError();
        // Shrinks the height until both sides fit and leaves the ratio alone. With w=48 h=24 and a
        // largest size of 30 by 20, the ratio is 2 and the height the least of 24, 20 and 15, so
        // the image becomes 30 by 15.
        const float ratio = *width / *height, size = std::min({*height, mLargestImage.y, mLargestImage.x / ratio});
        // Must come before Replace, which adds the quad tag to mLength: the index is that tag's
        // first vertex.
        result.EmojiInfos.push_back({FirstVertexOf(mLength), image.name, size, ratio});
        // No Flush before it: what stands between the two tags isn't shown.
        Replace(mCurrent + tail.size(), Format("<quad name={0} size={1} width={2}>", image.name, size, ratio));
        mOpen.pop_back();
        return true;
    }

    bool LinkTail() {
        constexpr std::string_view tail = "[/link]";
        if (!StandsAt(mCurrent, tail)) return false;
        RequireOpen(ParseType::Link);
        UIRichTextLinkInfo link;
        // The stack runs from the outermost tag to the innermost, so the last colour found, the
        // one closest around the link, wins. Colours inside the link are closed by now and don't
        // count.
        for (const ParseInfo& each : mOpen)
            if (each.type == ParseType::Color) {
                link.NormalColor = ReadColor(each.color);
                link.isUseFontColor = false;
            }
        // The begin is read before Flush adds the link's text and the end after it. "Go
        // [link]shop[/link]" gives 3 and 7 units, so vertices 12 to 27. An empty link ends one
        // before it begins.
        link.IndexBegin = FirstVertexOf(mLength);
        Flush();
        link.IndexEnd = FirstVertexOf(mLength) - 1;
        result.LinkInfos.push_back(link);
        Replace(mCurrent + tail.size());
        mOpen.pop_back();
        return true;
    }

    // Only a view: the string given to the constructor must outlive the parser.
    const std::string_view mText;
    const Vector2 mLargestImage;
    size_t mLast = 0, mCurrent = 0;  // what has been copied, where the search stands
    size_t mLength = 0;              // of the output, in units
    std::vector<ParseInfo> mOpen;
};

// ---- texts in the engine's own markup ----

// The text between two signs, the first of which stands at a place. Moves the place behind the second one.
std::optional<std::string> TakeBetween(const std::string& text, size_t& at, std::string_view sign,
                                       std::string_view end) {
    // An empty sign matches at any place, which lets a caller read on from where the last call
    // stopped. On failure the place doesn't move.
    if (text.compare(at, sign.size(), sign) != 0) return {};
    const size_t from = at + sign.size(), to = text.find(end, from);
    if (to == text.npos || to == from) return {};
    at = to + end.size();
    return text.substr(from, to - from);
}

// Replaces a link that begins at a place, moves the place behind it, and adds the link to the lists. False if none
// does.
bool TakeDirectLink(const std::string& text, size_t& at, UIRichTextParsed& result) {
    constexpr std::string_view tail = "</link>";
    size_t begin = at;
    const auto name = TakeBetween(text, begin, "<link=", ">");
    if (!name || name->find_first_of(" \n\t\r") != text.npos) return false;
    const size_t end = text.find(tail, begin);
    if (end == text.npos) return false;
    // Counted in the output, where the link's own tags are missing: "a<link=x>bc</link>" becomes
    // "abc" with the link at vertices 4 to 11.
    const int32_t firstVertex = FirstVertexOf(Utf16Length(result.Text));
    result.Text += text.substr(begin, end - begin);
    result.LinkInfos.push_back({firstVertex, FirstVertexOf(Utf16Length(result.Text)) - 1, *name});
    at = end + tail.size();
    return true;
}

void FindDirectImages(UIRichTextParsed& result) {
    constexpr std::string_view head = "<quad name=";
    const std::string& text = result.Text;
    for (size_t start = text.find(head); start != text.npos; start = text.find(head, start)) {
        size_t at = start;
        const auto name = TakeBetween(text, at, head, " size=");
        const auto size = name ? TakeBetween(text, at, "", " width=") : std::nullopt;
        const auto width = size ? TakeBetween(text, at, "", ">") : std::nullopt;
        // The first incomplete tag ends the search, so images behind it aren't listed.
        if (!width) return;
        const auto height = ParseNumber<float>(*size), ratio = ParseNumber<float>(*width);
        if (!height || !ratio) throw ParseError();
        result.EmojiInfos.push_back({FirstVertexOf(Utf16Length(text.substr(0, start))), *name, *height, *ratio});
        start = at;
    }
}

}  // namespace

UIRichTextParsed UIRichTextParser::Parse(const std::string& text, Vector2 largestImage) {
    UIRichTextParsed unchanged{text};
    PlaceMap withoutUnderlines;
    const std::string plain = WithoutUnderlines(text, withoutUnderlines);
    Parser parser(plain, largestImage);
    try {
        if (!parser.Run()) return unchanged;
    } catch (const ParseError& error) {
        Log::Error("{0}", error.what());
        return unchanged;
    }
    // The order matters: the first map leads from the markup to the text without underlines, the
    // second from there to the output.
    parser.result.Places = {std::move(withoutUnderlines), std::move(parser.places)};
    return std::move(parser.result);
}

UIRichTextParsed UIRichTextParser::ParseDirect(const std::string& text) {
    UIRichTextParsed result;
    size_t at = 0;
    while (at < text.size()) {
        if (TakeDirectLink(text, at, result)) continue;
        result.Text += text[at];
        ++at;
    }
    FindDirectImages(result);
    return result;
}
