// Models that are made of plain shapes, for the steps after this one. troops.models becomes troops.asset, a mesh for
// each of its roots; content/README.md describes the words.
//
//   tank_own = edge=0.08
//       box iron 1.2x0.46x1.5 0,0.02,0 top=0.9
//       rod steel 0.2 0,0.6,0.3 0,0.6,1.1 lid=black
//   tank_foe = tank_own iron=brown

#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "tools/pack/ModelMesh.h"
#include "tools/pack/NamedColors.h"
#include "tools/pack/PackSteps.h"
#include "tools/pack/TemplateWords.h"

namespace {

// Turns each .models text into the text of a .asset file, with one Mesh line for each root.
// ModelPacker goes through the roots in order: a head may begin its model as a copy of another and
// change it, the lines are kept as words, and MeshOf makes shapes of them for a ModelMesh. Keeping
// words and not shapes lets a later model repaint, scale or mirror what it takes over. Models are
// looked up while the file is read, so one can use only those above it in the same file.
struct KindOfShape {
    ModelShape::Kind kind;
    size_t numbers;  // of its size
    int sides;
};
const std::map<std::string, KindOfShape> kindsOfShapes = {
    {"box", {ModelShape::Kind::Column, 3, 4}},    {"drum", {ModelShape::Kind::Column, 3, 8}},
    {"ball", {ModelShape::Kind::Ball, 3, 8}},     {"dome", {ModelShape::Kind::Dome, 3, 8}},
    {"rod", {ModelShape::Kind::Rod, 1, 6}},       {"spot", {ModelShape::Kind::Spot, 2, 6}},
    {"shadow", {ModelShape::Kind::Shadow, 2, 8}},
};

// "1.2x0.5x1" or "0,0.5,-1". None, unless all of them are numbers.
std::vector<float> NumbersOf(const std::string& word, char separator) {
    // A piece that isn't a number makes the counts differ, and then nothing is taken: "1.2xred" is
    // no size.
    std::vector<float> numbers = ParseNumbers<float>(word, separator);
    if (numbers.size() != Split(word, separator).size()) numbers.clear();
    return numbers;
}

std::optional<Color> ColorOf(const std::string& word) {
    const auto named = namedColors.find(word);
    const std::string& hex = named == namedColors.end() ? word : named->second;
    const bool isWhole = hex.size() == 7 || hex.size() == 9;
    if (!isWhole || hex[0] != '#' || hex.find_first_not_of("0123456789abcdef", 1) != hex.npos) return {};
    // "#e0503c" gets "ff" behind it and is read as e0503cff; eight digits just fill the 32 bits.
    return Color::FromHex(
        static_cast<uint32_t>(std::stoul(hex.substr(1) + (hex.size() == 7 ? "ff" : ""), nullptr, 16)));
}

class ModelPacker {
public:
    ModelPacker(PackRun& run, const std::string& file) : run(run), file(file) {}

    // The text of the .asset file.
    std::string Pack() {
        std::string text;
        const std::vector<ContentEntry> entries = ParseContentText(run.Take(file), file, run.problems);
        for (const TemplateSource model : SplitAtRoots(entries)) {
            const std::string name = NameOfEntry(model[0]);
            if (models.contains(name)) run.Complain(file, model[0].line, "another model has this name: " + name);
            Model made;
            // After a bad word the model keeps what the words before it did, and its lines are
            // still read.
            Try(model[0], [&] { ReadHead(made, model[0]); });
            for (const ContentEntry& line : model.subspan(1))
                AddLines(made, {line, SplitWords(line.words + line.json)});
            text += "Mesh " + name + " " + MeshOf(made) + "\n";
            // Stored only when it is finished, so a model can't be shown within itself, and
            // without the lines that MeshOf struck out.
            models[name] = std::move(made);
        }
        return text;
    }

private:
    struct Line {
        ContentEntry entry;
        std::vector<std::string> words;
        // Of the model to which the line belongs, in the one that shows it.
        bool isMirrored = false;
        float scale = 1;
        Vector3 place = {};
    };
    struct Model {
        float edge = 0.05f;
        bool isMirrored = false;
        std::vector<Line> lines;
    };

    // False after a complaint.
    bool Try(const ContentEntry& entry, const std::function<void()>& read) {
        try {
            read();
            return true;
        } catch (const std::runtime_error& error) {
            run.Complain(file, entry.line, error.what());
            return false;
        }
    }

    // What stands behind its name: the model that it begins as, and what differs.
    void ReadHead(Model& model, const ContentEntry& entry) {
        const size_t equals = entry.words.find(" = ");
        if (equals == entry.words.npos) return;
        for (const std::string& word : SplitWords(entry.words.substr(equals + 3))) {
            const size_t sign = word.find('=');
            const std::string key = word.substr(0, sign), value = sign == word.npos ? "" : word.substr(sign + 1);
            // A model replaces all that the head has gathered, its edge too, so it must come
            // before the words that change it. A second "mirror" undoes the first, also one that
            // came with the copied model.
            if (const auto other = models.find(word); other != models.end())
                model = other->second;
            else if (const auto edge = ParseNumber<float>(value); edge && key == "edge")
                model.edge = *edge;
            else if (word == "mirror")
                model.isMirrored = !model.isMirrored;
            else if (ColorOf(key) && ColorOf(value))
                Repaint(model, key, value);
            else
                throw std::runtime_error("there is no model or colour " + word);
        }
    }

    // One, or all those of another model: "fir 1.2 4,0,7" shows it there, in that size.
    void AddLines(Model& model, const Line& line) {
        // A model that is called like a shape, such as box, takes that shape's place in the lines
        // after it.
        const auto other = line.words.empty() ? models.end() : models.find(line.words[0]);
        if (other == models.end()) return model.lines.push_back(line);
        Try(line.entry, [&] {
            ModelShape stand;
            for (const std::string& word : std::span(line.words).subspan(1)) TakeWord(stand, word);
            if (stand.size.size() != 1 || stand.places.size() != 1)
                throw std::runtime_error("a model in another one has a scale and a place");
            for (Line each : other->second.lines) {
                each.entry.line = line.entry.line;
                // Shown lines go above the layer of the line that shows them as far as they are
                // indented themselves: one of depth 2, shown at depth 2, gets 2 + 2 - 1 = 3.
                each.entry.depth += line.entry.depth - 1;
                // Mirroring a shape that was moved is the same as mirroring it first and moving it
                // to the other side, so both are flipped.
                if (other->second.isMirrored) {
                    each.isMirrored = !each.isMirrored;
                    each.place.x = -each.place.x;
                }
                // Scaled first, then moved: a line at x 1 of a model shown in size 1.5 at x 4
                // comes to 1 * 1.5 + 4 = 5.5.
                each.place = each.place * stand.size[0] + stand.places[0];
                each.scale *= stand.size[0];
                model.lines.push_back(each);
            }
        });
    }

    static void Repaint(Model& model, const std::string& from, const std::string& to) {
        bool isThere = false;
        for (Line& line : model.lines)
            for (std::string& word : line.words)
                if (word == from || word == "lid=" + from) {
                    // Replaces the word's end only, so "lid=iron" keeps its first 4 letters and
                    // becomes "lid=brown".
                    word.replace(word.size() - from.size(), from.size(), to);
                    isThere = true;
                }
        if (!isThere) throw std::runtime_error("nothing of it is " + from);
    }

    // Lines that can't be read leave the model, so that copies don't complain of them again.
    std::string MeshOf(Model& model) {
        ModelMesh mesh(model.edge);
        // The test does the work: it adds the line's shapes to the mesh and strikes out a line
        // that throws. Lines right under the root have depth 1 and go to layer 0.
        std::erase_if(model.lines, [&](const Line& line) {
            return !Try(line.entry, [&] { mesh.Add(ShapesOf(line, model.isMirrored), line.entry.depth - 1); });
        });
        return mesh.Fields();
    }

    // One, or the two of a pair.
    static std::vector<ModelShape> ShapesOf(const Line& line, bool isMirrored) {
        std::vector<std::string> words = line.words;
        const bool isPair = std::erase(words, "pair") > 0;
        if (words.empty()) throw std::runtime_error("a line names a shape");
        std::vector<ModelShape> shapes{ShapeOf(words)};
        // Made before the moves, so the two mirror each other about the middle of their own model:
        // x 1 and -1, shown at 4, become 5 and 3.
        if (isPair) shapes.push_back(shapes[0].Mirrored());
        for (ModelShape& shape : shapes) {
            if (line.isMirrored) shape = shape.Mirrored();
            shape.Move(line.scale, line.place);
            // The whole model's mirroring comes last, as it must flip the place too: a shape moved
            // to x 5 ends at -5.
            if (isMirrored) shape = shape.Mirrored();
        }
        return shapes;
    }

    // Its first word is the shape's kind.
    static ModelShape ShapeOf(const std::vector<std::string>& words) {
        const auto known = kindsOfShapes.find(words[0]);
        if (known == kindsOfShapes.end()) throw std::runtime_error("there is no shape " + words[0]);
        const KindOfShape& kind = known->second;
        ModelShape shape;
        shape.kind = kind.kind;
        shape.sides = kind.sides;
        for (size_t i = 1; i < words.size(); ++i) TakeWord(shape, words[i]);
        const bool isRod = shape.kind == ModelShape::Kind::Rod;
        // A rod needs both ends, and further places are its bends; other shapes stand on just one.
        if (shape.size.size() != kind.numbers || (isRod ? shape.places.size() < 2 : shape.places.size() != 1))
            throw std::runtime_error(Format("a {0} has a size of {1} and {2}", words[0],
                                            kind.numbers == 1 ? "1 number" : std::to_string(kind.numbers) + " numbers",
                                            isRod ? "2 places or more" : "1 place"));
        return shape;
    }

    static void TakeWord(ModelShape& shape, const std::string& word) {
        const size_t equals = word.find('=');
        const std::string key = equals == word.npos ? "" : word.substr(0, equals), value = word.substr(equals + 1);
        // The value is read in each way, and the first case below that fits wins: "0.2" is a size
        // of one number, "0,0.6,0.3" a place. Places add up, as a rod needs several, while a
        // second colour or size replaces the first. A single number for top= serves both
        // directions.
        const std::vector<float> size = NumbersOf(value, 'x'), place = NumbersOf(value, ',');
        const std::optional<Color> color = ColorOf(value);
        if (key.empty() && color)
            shape.color = *color;
        else if (key.empty() && place.size() == 3)
            shape.places.emplace_back(place[0], place[1], place[2]);
        else if (key.empty() && !size.empty())
            shape.size = size;
        else if (word == "bare")
            shape.isBare = true;
        else if (key == "lid" && color)
            shape.lid = color;
        else if (key == "top" && !size.empty() && size.size() <= 2)
            shape.top = {size.front(), size.back()};
        else if (key == "sides" && size.size() == 1 && size[0] >= 2)
            shape.sides = static_cast<int>(size[0]);
        else
            throw std::runtime_error("there is no colour, size or place " + word);
    }

    PackRun& run;
    const std::string& file;
    std::map<std::string, Model> models;
};

}  // namespace

// PackBundles takes the made .asset file like any other, so this step must come before it.
void PackModels(PackRun& run) {
    for (const std::string& file : run.FilesIn("scene")) {
        if (!file.ends_with(".models")) continue;
        const std::string asset = file.substr(0, file.rfind('.')) + ".asset";
        if (run.Has(asset)) run.Complain(file, 0, "another file has its assets: " + asset);
        run.AddContent(asset, ModelPacker(run, file).Pack());
    }
}
