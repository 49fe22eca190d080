#pragma once
// A text that stands in the world, in the plane of its node's x and y.

#include "engine/ui/text/TextLayout.h"
#include "engine/world/WorldRenderer.h"

class TextMesh : public WorldRenderer {
public:
    std::string Words;
    Ref<Font> Letters;        // none: the default one
    int32_t FontSize = 0;     // 0: the font's own
    float CharacterSize = 1;  // the height of a letter of font size 10, in units
    TextAnchor Anchor = TextAnchor::MiddleCenter;
    Color Shade;
    Color Edge{0, 0, 0, 0};  // around each letter; clear: none

    Bounds WorldBounds() const override;
    void Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const override;
    void ListFields(Fields& f) override;
};

// A text's letters at a place, of a height there; the camera tells how finely they are drawn.
WorldPiece TextPiece(const std::string& words, const TextSettings& settings, float height, const Matrix& place,
                     const Camera& camera);
