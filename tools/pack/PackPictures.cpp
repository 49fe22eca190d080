// Pictures that are drawn from their sources, for the steps after this one:
//
//   x.svg          is x.png wherever it lies; data-border="16" in its head makes a frame that is sliced, and
//                  <use href="ui/hero2001/res/hero2001.svg"/> shows what another one draws;
//                  color="red" in it is what $(color) there stands for
//   shop.icons     is the collection shop_icons, a sprite a line, laid together from content/motifs/:
//
//                      icon_speedup = plate blue + clock 70% + arrow_up green 40% bottomright
//
//                  With cut=6, each member of a family is its piece of a jigsaw:
//
//                      piece_[1-36] = plate blue 540 + tree cut=6

#include <SDL_image.h>

#include "engine/draw/PngFile.h"
#include "engine/draw/Texture.h"
#include "engine/io/Md5.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/time/Workers.h"
#include "tools/pack/NamedColors.h"
#include "tools/pack/PackSteps.h"
#include "tools/pack/TemplatePlace.h"
#include "tools/pack/TemplateWords.h"

namespace {

// Motifs are drawn on a square of 100 x 100 units; 96 is an icon's side in pixels if none of its
// motifs gives a size.
constexpr float motifSide = 100, iconSide = 96;

// Gives the first value of this name in the whole text, not just in the head, and "" if there is
// none. The blank before the name keeps "color" from being found in data-color.
std::string AttributeOfSvg(const std::string& svg, const std::string& name) {
    const size_t at = svg.find(" " + name + "=\"");
    if (at == svg.npos) return "";
    const size_t start = at + name.size() + 3;
    return svg.substr(start, svg.find('"', start) - start);
}

// What stands between the head and the last closing tag. An empty text stays empty, as npos + 1 is
// 0; by that ShowUsedShapes knows a picture that isn't there.
std::string ShapesOfSvg(const std::string& svg) {
    const size_t start = svg.find('>', svg.find("<svg")) + 1;
    return svg.substr(start, svg.rfind("</svg>") - start);
}

// Mixes a colour with a grey; `share` is the part of the grey.
std::string Shade(const std::string& color, int grey, float share) {
    // Skips the #; six hex digits must follow. Shade("#204060", 255, 0.5) mixes 32, 64 and 96 with
    // 255 into 143, 159 and 175, which is #8f9faf.
    const unsigned long rgb = std::strtoul(color.c_str() + 1, nullptr, 16);
    const auto part = [&](int shift) { return static_cast<int>(std::lerp(rgb >> shift & 0xff, grey, share)); };
    char text[8];
    std::snprintf(text, sizeof text, "#%02x%02x%02x", part(16) & 0xff, part(8) & 0xff, part(0) & 0xff);
    return text;
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Cuts a picture into pieces with knobs. They are numbered by rows, from the upper left; a piece's picture is half as
// large again as its place, as the knobs reach beyond it.
struct Jigsaw {
    // The pieces in a row, and as many rows; then the index of this piece from 0. Uncut icons can
    // have a piece too, so only side tells whether to cut.
    int side = 0, piece = 0;  // 0: not cut

    // Which piece a point belongs to, in places from the upper left.
    int OwnerOf(float x, float y) const {
        // In places. A knob is a circle with its middle 0.1 beyond the border, in the neighbour's
        // place. It is about 0.25 wide at the border and 0.32 at its widest, which gives it a
        // neck.
        constexpr float knobRadius = 0.16f, knobReach = 0.1f;
        // PixelAt also asks about points just outside the picture. They count to the nearest
        // place, so the outer border isn't taken for a cut.
        const int column = std::clamp(static_cast<int>(std::floor(x)), 0, side - 1);
        const int row = std::clamp(static_cast<int>(std::floor(y)), 0, side - 1);
        const bool isGiver = (column + row) % 2 == 0;  // of the knobs at its sides; those above and below it takes
        for (const auto& [dx, dy] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}}) {
            const int nextColumn = column + dx, nextRow = row + dy;
            if (std::min(nextColumn, nextRow) < 0 || std::max(nextColumn, nextRow) >= side) continue;
            // Givers and takers alternate as on a chessboard, so just one of two neighbours has
            // the knob. Borders where this place's own knob goes out are passed over. With side 6,
            // the point 1.1, 0.5 lies in column 1, at the middle of the knob that comes in from
            // the left: it belongs to piece 0.
            if (isGiver == (dx != 0)) continue;
            const float inward = 0.5f - knobReach;
            const float awayX = x - (static_cast<float>(column) + 0.5f + static_cast<float>(dx) * inward);
            const float awayY = y - (static_cast<float>(row) + 0.5f + static_cast<float>(dy) * inward);
            if (std::hypot(awayX, awayY) < knobRadius) return nextRow * side + nextColumn;
        }
        return row * side + column;
    }

    Surface Cut(const SDL_Surface& whole) const {
        constexpr float margin = 0.25f;
        // Measured by the width alone, so the picture must be square. At 540 pixels and side 6, a
        // place has 90 pixels and the piece's picture 135.
        const float place = static_cast<float>(whole.w) / static_cast<float>(side);
        const int size = static_cast<int>(place * (1 + 2 * margin));
        Surface cut(SDL_CreateRGBSurfaceWithFormat(0, size, size, 32, SDL_PIXELFORMAT_RGBA32), SDL_FreeSurface);
        auto* pixel = static_cast<Color32*>(cut->pixels);  // without gaps, at four bytes a pixel
        const Vector2 corner{static_cast<float>(piece % side) - margin, static_cast<float>(piece / side) - margin};
        for (int row = 0; row < size; ++row)
            for (int column = 0; column < size; ++column)
                *pixel++ = Smooth(whole, corner + Vector2(static_cast<float>(column), static_cast<float>(row)) / place);
        return cut;
    }

    // The mean of some points in a pixel of the piece, which may lie across several of the picture.
    Color32 Smooth(const SDL_Surface& whole, const Vector2& corner) const {
        constexpr int points = 4;  // in each direction
        const float step = static_cast<float>(side) / static_cast<float>(whole.w * points);
        int red = 0, green = 0, blue = 0, alpha = 0;
        for (int i = 0; i < points * points; ++i) {
            const float right = static_cast<float>(i % points) + 0.5f, down = static_cast<float>(i / points) + 0.5f;
            const Color32 point = PixelAt(whole, corner.x + right * step, corner.y + down * step);
            // Colours weigh by their alpha, so that transparent points, which are black, don't
            // darken the border. If 8 of 16 points are opaque with red 255, red stays 255 and
            // alpha becomes 127.
            red += point.r * point.a;
            green += point.g * point.a;
            blue += point.b * point.a;
            alpha += point.a;
        }
        if (alpha == 0) return {0, 0, 0, 0};
        const auto mean = [](int sum, int count) { return static_cast<uint8_t>(sum / count); };
        return {mean(red, alpha), mean(green, alpha), mean(blue, alpha), mean(alpha, points * points)};
    }

    // Transparent outside the piece, and darker at its edge.
    Color32 PixelAt(const SDL_Surface& whole, float x, float y) const {
        constexpr float edge = 0.015f;
        const auto cells = static_cast<float>(side), place = static_cast<float>(whole.w) / cells;
        if (std::min(x, y) < 0 || std::max(x, y) >= cells || OwnerOf(x, y) != piece) return {0, 0, 0, 0};
        const bool isEdge = OwnerOf(x - edge, y) != piece || OwnerOf(x + edge, y) != piece ||
                            OwnerOf(x, y - edge) != piece || OwnerOf(x, y + edge) != piece;
        const auto* from = static_cast<const uint8_t*>(whole.pixels) + static_cast<int>(y * place) * whole.pitch +
                           static_cast<int>(x * place) * 4;
        const int darker = isEdge ? 2 : 1;
        const auto part = [&](int i) { return static_cast<uint8_t>(from[i] / darker); };
        return {part(0), part(1), part(2), from[3]};
    }
};

// SDL takes the 1 at a gradient's end for a pixel, and draws all beyond it in the last colour.
std::string WithWholeGradients(std::string svg) {
    for (const char* end : {"x2", "y2"})
        svg = Replaced(std::move(svg), Format(" {0}=\"1\"", end), Format(" {0}=\"100%\"", end));
    return svg;
}

Surface DrawSvg(const std::string& svg) {
    // SDL reads the text where it lies, without a copy, so svg must live through this call. The 1
    // lets SDL close the reader.
    const Surface drawn(IMG_LoadTyped_RW(SDL_RWFromConstMem(svg.data(), static_cast<int>(svg.size())), 1, "SVG"),
                        SDL_FreeSurface);
    // Jigsaw reads four bytes a pixel in the order r, g, b, a. If drawing or converting fails,
    // plain is empty.
    Surface plain(drawn ? SDL_ConvertSurfaceFormat(drawn.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr, SDL_FreeSurface);
    if (!plain) throw std::runtime_error("it can't be drawn: an SVG picture begins with its width and height");
    if (std::max(plain->w, plain->h) > Texture::LargestSide)
        throw std::runtime_error(Format("a picture of {0} x {1} pixels", plain->w, plain->h));
    return plain;
}

// One motif of an icon.
struct IconLayer {
    // In the drawing, $body, $main, $light, $dark and $edge still stand for paint. The colour must
    // be a # and six digits, as Shade reads it.
    std::string drawing, color;
    float scale = 1, turn = 0;
    bool flipped = false;
    TemplatePlace place;

    // The id names the gradient and must differ from layer to layer, as all layers of an icon end
    // up in one SVG text.
    std::string Svg(const std::string& id) const {
        std::string body = Replaced(drawing, "$body", "url(#" + id + ")");
        // Transforms work from the last to the first: the motif's middle goes to the origin, there
        // it is scaled, flipped and turned, and then it is brought to its place. Middle(1) counts
        // upwards while SVG counts down, so it is taken from motifSide.
        body = Format(R"(<defs><linearGradient id="{0}" gradientUnits="userSpaceOnUse" x1="30" y1="5" x2="70" y2="95">)"
                      R"(<stop offset="0" stop-color="$light"/><stop offset="0.5" stop-color="$main"/>)"
                      R"(<stop offset="1" stop-color="$dark"/></linearGradient></defs>)",
                      id) +
               Format(R"svg(<g transform="translate({0} {1}) rotate({2}) scale({3} {4}) translate(-50 -50)" )svg",
                      Middle(0), motifSide - Middle(1), turn, flipped ? -scale : scale, scale) +
               R"(stroke="$edge" stroke-width="3" stroke-linejoin="round" stroke-linecap="round" fill="url(#)" + id +
               ")\">" + body + "</g>";
        // After the text above is put together, as the gradient and the group use these words too.
        body = Replaced(std::move(body), "$main", color);
        body = Replaced(std::move(body), "$light", Shade(color, 255, 0.5f));
        body = Replaced(std::move(body), "$dark", Shade(color, 0, 0.3f));
        body = Replaced(std::move(body), "$edge", Shade(color, 8, 0.75f));
        return body;
    }

    // Where the motif's middle lies on an axis, in motif units. With scale 0.4, half is 20, and
    // the middle can go from 20 to 80, so the motif touches the border but doesn't cross it. At
    // End the offset is taken off, so that it leads inward as it does from the opposite side.
    float Middle(int i) const {
        const TemplatePlace::Axis& axis = place.axes[i];
        const float half = motifSide * scale / 2;
        return std::lerp(half, motifSide - half, static_cast<float>(axis.side) / 2) +
               (axis.side == TemplatePlace::Side::End ? -axis.offset : axis.offset);
    }
};

// Works in two phases: Draw gathers SVG texts under `pictures` without drawing them, then DrawAll
// draws them on the workers and adds the results afterwards. So pictures with the same text share
// one drawing, whichever folder they come from.
class PicturePacker {
public:
    explicit PicturePacker(PackRun& run) : run(run) {}

    void Pack() {
        for (const char* folder : {"ui", "scene", "hotimages"})
            for (const std::string& file : run.FilesIn(folder)) {
                if (file.ends_with(".svg"))
                    Draw(file.substr(0, file.size() - 4), WithWholeGradients(run.Take(file)), file, 0);
                if (file.ends_with(".icons")) DrawIcons(file, folder);
            }
        DrawAll();
    }

private:
    // The path has no ".png" yet; file and line are where a complaint points. DrawOnce fills in
    // either png or problem.
    struct Picture {
        std::string path, file;
        int line;
        Jigsaw jigsaw;
        std::string png = {}, problem = {};
    };

    // Uses are replaced before the text becomes the key, so two files that are written differently
    // share a drawing if the same text comes out.
    void Draw(const std::string& path, std::string svg, const std::string& file, int line, const Jigsaw& jigsaw = {}) {
        // A name stays taken even if its picture fails below.
        if (!drawn.insert(path).second || run.Has(path + ".png"))
            return run.Complain(file, line, "another picture has this name: " + path);
        // Caught here, so that the other icons of a family still get their turn.
        try {
            ShowUsedShapes(svg);
        } catch (const std::exception& error) {
            return run.Complain(file, line, error.what());
        }
        pictures[std::move(svg)].push_back({path, file, line, jigsaw});
    }

    void DrawAll() {
        std::vector<decltype(pictures)::value_type*> drawings;
        // Elements of a map stay where they are, and the map doesn't change while these pointers
        // are in use. Each job has a drawing of its own, so no two jobs write to the same Picture.
        for (auto& drawing : pictures) drawings.push_back(&drawing);
        Workers::Share(static_cast<int>(drawings.size()),
                       [&](int i) { DrawOnce(drawings[i]->first, drawings[i]->second); });
        for (auto& [svg, shown] : pictures)
            for (Picture& picture : shown) Add(picture, AttributeOfSvg(svg, "data-border"));
    }

    // A worker's job.
    void DrawOnce(const std::string& svg, std::vector<Picture>& shown) const {
        // Drawn only when one of the pictures isn't remembered, then kept for the others: a jigsaw
        // of 36 new pieces is drawn once and cut 36 times.
        Surface whole(nullptr, SDL_FreeSurface);
        for (Picture& picture : shown) {
            const Jigsaw& jigsaw = picture.jigsaw;
            // Part of the digest, as all pieces of a jigsaw have the same SVG text. The digest
            // doesn't cover how Cut works: when that changes, these words must too, or pieces
            // remembered from before would be taken.
            const std::string cut = jigsaw.side > 0 ? Format("smooth cut {0} {1}", jigsaw.side, jigsaw.piece) : "";
            // If DrawSvg throws, `whole` stays empty and the next picture tries again, so each
            // gets its own problem for Add to tell.
            try {
                picture.png = run.Remembered(Md5Text(svg + cut), [&] {
                    if (!whole) whole = DrawSvg(svg);
                    return PngOf(jigsaw.side > 0 ? *jigsaw.Cut(*whole) : *whole);
                });
            } catch (const std::exception& error) {
                picture.problem = error.what();
            }
        }
    }

    void Add(Picture& picture, const std::string& border) {
        const std::string& path = picture.path;
        if (!picture.problem.empty()) return run.Complain(picture.file, picture.line, picture.problem);
        run.AddContent(path + ".png", std::move(picture.png));
        if (border.empty()) return;
        const std::string name = path.substr(path.rfind('/') + 1);
        const std::string sides = border.find(',') == border.npos ? Format("{0},{0},{0},{0}", border) : border;
        run.AddContent(path + ".asset", "Sprite {\"texture\": \"" + name + "\", \"border\": [" + sides + "]}");
    }

    // What is shown can show others itself.
    void ShowUsedShapes(std::string& svg, int depth = 0) const {
        constexpr std::string_view opening = "<use ", ending = "</use>";
        constexpr int deepest = 8;
        for (size_t at = 0; (at = svg.find(opening, at)) != svg.npos;) {
            std::string use = svg.substr(at, svg.find('>', at) + 1 - at);
            // A use that isn't closed in its own tag reaches to its closing tag, and what stands
            // between is dropped.
            if (!use.ends_with("/>")) use = svg.substr(at, svg.find(ending, at) + ending.size() - at);
            const std::string name = AttributeOfSvg(use, "href");
            std::string shapes = ShapesOfSvg(run.Read(name));
            if (shapes.empty()) throw std::runtime_error("there is no picture " + name);
            // The picture itself has depth 0, so eight levels of use are drawn and a ninth is
            // refused. One that uses itself, directly or through others, runs into this limit.
            if (depth == deepest) throw std::runtime_error(name + " uses itself");
            // Before the next level, so that values are handed down: color="$(left)" becomes
            // color="#f00", from which the picture used there takes its $(color).
            SetParameters(shapes, use);
            ShowUsedShapes(shapes, depth + 1);
            svg.replace(at, use.size(), shapes);
            at += shapes.size();
        }
    }

    // An empty attribute counts as a missing one. The search goes on behind the value, so what a
    // value contains isn't replaced again.
    static void SetParameters(std::string& shapes, const std::string& use) {
        constexpr std::string_view opening = "$(";
        for (size_t at = 0; (at = shapes.find(opening, at)) != shapes.npos;) {
            const size_t end = shapes.find(')', at), start = at + opening.size();
            const std::string name = shapes.substr(start, end - start), value = AttributeOfSvg(use, name);
            if (value.empty()) throw std::runtime_error(Format("{0} needs {1}=", AttributeOfSvg(use, "href"), name));
            shapes.replace(at, end + 1 - at, value);
            at += value.size();
        }
    }

    // Icons of hotimages/ are downloaded one by one, and need no collection.
    void DrawIcons(const std::string& file, const std::string& storage) {
        // Only the file's own name counts, not the folders above it: ui/city/shop.icons gives
        // ui/shop_icons/sprites/.
        const size_t name = file.rfind('/') + 1;
        const std::string folder = storage + "/" + file.substr(name, file.rfind('.') - name) + "_icons/sprites/";
        for (const ContentEntry& entry : ParseContentText(run.Take(file), file, run.problems)) {
            try {
                DrawFamily(entry, folder, file);
            } catch (const std::runtime_error& error) {
                run.Complain(file, entry.line, error.what());
            }
        }
    }

    // The icons of a line: mostly one.
    void DrawFamily(const ContentEntry& entry, const std::string& folder, const std::string& file) {
        const size_t equals = entry.words.find(" = ");
        if (equals == std::string::npos) throw std::runtime_error("it must say what it shows");
        const std::vector<std::string> names = SpreadName(NameOfEntry(entry));
        std::vector<std::string> words = SplitWords(entry.words.substr(equals + 3));
        // Only the last word of a line can cut. If no number follows, atoi gives 0, and the word
        // stays among the others.
        const int side = words.back().starts_with("cut=") ? std::atoi(words.back().c_str() + 4) : 0;
        const bool isCut = side > 0;
        if (isCut) words.pop_back();
        // All pieces take the words of member 0, so they share one SVG text and differ only in the
        // index i. A wrong word throws out of the loop, so it is told once and not for each icon.
        for (size_t i = 0; i < names.size(); ++i)
            Draw(folder + names[i], SvgOfIcon(WordsOfMember(words, isCut ? 0 : i)), file, entry.line,
                 {side, static_cast<int>(i)});
    }

    // Each member of a family takes the next part of "red|green|blue".
    static std::vector<std::string> WordsOfMember(std::vector<std::string> words, size_t member) {
        for (std::string& word : words) {
            // Choices start over when they run out: "red|green" gives red, green, red to members
            // 0, 1 and 2. A word without | is its own only choice.
            const std::vector<std::string_view> choices = Split(word, '|');
            word = std::string(choices[member % choices.size()]);
        }
        return words;
    }

    // The first word and each one after a + name a motif. Words up to the next + change that
    // motif, except border=, which holds for the whole icon.
    std::string SvgOfIcon(const std::vector<std::string>& words) {
        std::vector<IconLayer> layers;
        std::string border;
        for (size_t i = 0; i < words.size(); ++i) {
            const std::string& word = words[i];
            if (word == "+") continue;
            if (i == 0 || words[i - 1] == "+")
                layers.push_back(LayerOf(word));
            else if (word.starts_with("border="))
                border = " data-border=\"" + word.substr(7) + '"';
            else
                TakeWord(layers.back(), word);
        }
        return SvgOfLayers(layers, border);
    }

    // The last motif with a size of its own gives the icon's.
    static std::string SvgOfLayers(const std::vector<IconLayer>& layers, const std::string& border) {
        // Width and height are looked up separately, so they can come from different motifs.
        float size[2] = {iconSide, iconSide};
        std::string body;
        for (size_t i = 0; i < layers.size(); ++i) {
            body += layers[i].Svg("body" + std::to_string(i));
            for (int axis = 0; axis < 2; ++axis)
                if (layers[i].place.axes[axis].size > 0) size[axis] = layers[i].place.axes[axis].size;
        }
        // The square of 100 units is stretched to the size: 540 x 270 gives scale(5.4 2.7).
        return Format(R"svg(<svg width="{0}" height="{1}"{2}><g transform="scale({3} {4})">{5}</g></svg>)svg", size[0],
                      size[1], border, size[0] / motifSide, size[1] / motifSide, body);
    }

    IconLayer LayerOf(const std::string& motif) {
        // Each motif is read once. The empty text of a missing one is kept as well, and throws
        // each time it is named.
        auto [known, isNew] = motifs.try_emplace(motif);
        if (isNew) known->second = run.Read("motifs/" + motif + ".svg");
        const std::string& svg = known->second;
        if (svg.empty()) throw std::runtime_error("there is no motif " + motif);
        IconLayer layer{ShapesOfSvg(svg), namedColors.at("steel")};
        // The motif's own colour comes before the words of the line, which can replace it.
        if (const std::string own = AttributeOfSvg(svg, "data-color"); !own.empty()) TakeWord(layer, own);
        return layer;
    }

    // Of two words of the same kind, the later one wins. "70%" makes the scale 0.7. A colour in
    // digits needs all six, so #f00 isn't taken for one. What is no colour, scale, turn or flip
    // goes to the place, which tells whether it knows the word.
    static void TakeWord(IconLayer& layer, const std::string& word) {
        const auto percent = ParseNumber<float>(word.ends_with('%') ? word.substr(0, word.size() - 1) : "");
        const auto degrees = ParseNumber<float>(word.starts_with("turn=") ? word.substr(5) : "");
        if (const auto named = namedColors.find(word); named != namedColors.end())
            layer.color = named->second;
        else if (word.starts_with('#') && word.size() == 7)
            layer.color = word;
        else if (percent)
            layer.scale = *percent / 100;
        else if (degrees)
            layer.turn = *degrees;
        else if (word == "flip")
            layer.flipped = true;
        else if (!layer.place.Take(word))
            throw std::runtime_error("there is no colour, size or place " + word);
    }

    PackRun& run;
    std::map<std::string, std::string> motifs;
    std::set<std::string> drawn;
    std::map<std::string, std::vector<Picture>> pictures;  // by the SVG text that they show, which is drawn only once
};

}  // namespace

void PackPictures(PackRun& run) { PicturePacker(run).Pack(); }
