#pragma once
// What a player sees on the screen now, what his finger would hit there, and which faults he would notice. The
// guiding hand asks for labels and buttons; all else is for tests.

#include <optional>

#include "engine/object/Node.h"

class Texture;

class Sight {
public:
    // An active node on a canvas that is drawn. Rectangles are in pixels.
    struct Thing {
        Ref<Node> node;
        Ref<Node> window;   // none: it belongs to the scene, and moves with it
        Rect whole;         // of a label: what its letters take
        Rect shown;         // what clips leave of that
        std::string words;  // of a label, without markup
        bool isOpaque = false, isDrawn = false, takesHits = false, isFaded = false;
        bool isWhite = false;  // because it has no picture
    };
    // Where to tap, or why not.
    struct Aim {
        std::optional<Vector2> point;
        std::string problem;
    };

    Sight();

    // The front ones first.
    std::vector<const Thing*> Labels(std::string_view words = "") const;  // that are seen, and contain this
    std::vector<const Thing*> Buttons() const;                            // that are seen
    std::vector<const Thing*> Named(std::string_view path) const;         // the end of it: "mBtnOk", "Top/mBtnOk"
    template <class Part>
    std::vector<const Thing*> With() const {
        return Chosen([](const Thing& each) { return each.node->Get<Part>() != nullptr; });
    }

    // Aims at the control with these words; if there are several, at the one nearest to a label with the words
    // `beside`.
    Aim AimAtWords(std::string_view words, std::string_view beside = "") const;
    Aim AimAtNode(std::string_view path, std::string_view beside = "") const;
    Aim AimAt(Ptr<Node> node) const;

    // Texts that are cut off, fill their button or are no texts, labels and buttons that overlap or leave the
    // screen, undrawn templates, white boxes.
    std::vector<std::string> Faults() const;
    // Texts whose letters hardly differ from what lies behind them, in the picture of this moment.
    std::vector<std::string> FaintTexts(Texture& picture) const;
    std::string Describe() const;  // window by window

private:
    // What a node takes from those above it.
    struct Surroundings {
        Ptr<Node> window;
        float alpha = 1;
        Rect clip;
        int order = 0;  // of its canvas
    };
    struct SortedThing {
        int order;  // of its canvas
        Thing thing;
    };

    void Add(Node& node, Surroundings around, std::vector<SortedThing>& into);
    bool IsWindow(const Node& node) const;
    static Thing LookAt(Node& node, const Surroundings& around);
    std::vector<const Thing*> Chosen(const std::function<bool(const Thing&)>& isChosen) const;
    bool IsSeen(const Thing& thing) const;
    Aim AimAt(const Thing& thing, bool isLabel) const;
    Aim AimAtAny(std::vector<const Thing*> candidates, bool areLabels, std::string_view beside) const;
    bool IsButton(const Thing& thing) const;
    bool LacksWords(const Thing& thing) const;
    bool Clash(const Thing& back, const Thing& front) const;
    std::vector<const char*> FaultsOfLook(const Thing& thing) const;
    bool IsDimmed(const Thing& label) const;

    Ptr<Node> mLayerOfViews;     // those with the top bar stand deeper than other windows
    std::vector<Thing> mThings;  // from back to front
};
