#pragma once
// The markup in which the game writes its texts:
//
//   [color=ffb1ffae]text[/color]         alpha, which doesn't count, red, green, blue; or without alpha
//   [image=icon_gold w=48 h=24][/image]  a sprite in the line
//   [link]text[/link]                    can be clicked; anything may follow "link"
//   [u]text[/u]                          removed if there is another tag; all links are underlined anyway
//
// It becomes the markup of the engine's texts, with two lists beside it. Their indices count the vertices of the text's
// mesh: VerticesPerUnit for each UTF-16 unit, tags included.

#include <string>
#include <vector>

#include "engine/math/Vector.h"
#include "ui/richtext/PlaceMap.h"

struct UIRichTextEmojiInfo {
    int32_t Index = 0;
    std::string Name;
    float Size = 0;   // the height
    float Width = 0;  // as a multiple of the height
};

struct UIRichTextLinkInfo {
    int32_t IndexBegin = 0;
    int32_t IndexEnd = 0;  // inclusive
    std::string Name;
    Color NormalColor;
    bool isUseFontColor = true;  // the label's
};

struct UIRichTextParsed {
    std::string Text;
    std::vector<UIRichTextEmojiInfo> EmojiInfos;
    std::vector<UIRichTextLinkInfo> LinkInfos;
    std::vector<PlaceMap> Places;  // of the text's places, step by step
};

namespace UIRichTextParser {

constexpr int32_t VerticesPerUnit = 4;

// A faulty text is returned unchanged, with a line in the log. Images above the largest size are made smaller.
UIRichTextParsed Parse(const std::string& text, Vector2 largestImage = {INFINITY, INFINITY});
// For texts in the engine's markup, with <link=name>text</link>. Throws for an image without a size.
// Only tests call it.
UIRichTextParsed ParseDirect(const std::string& text);

}  // namespace UIRichTextParser
