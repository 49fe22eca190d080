#pragma once
// The place of a node in a template, as its words describe it: `topright 8,8 64`, `h120`, `*x80`. What holds
// without them, and which nodes aren't laid out, is in content/README.md.

#include <string>
#include <string_view>

enum class Arrangement { None, Row, Column, Grid };

struct TemplatePlace {
    enum class Side { Start, Middle, End };  // from the left, and from the bottom
    enum class Extent { NotSet, Fixed, Grows, Fits };
    struct Axis {
        Side side = Side::Middle;
        Extent extent = Extent::NotSet;
        float size = 0, offset = 0;
    };

    bool Take(std::string_view word);  // false: the word doesn't describe a place

    // Fields without their braces; empty when there is nothing to say.
    std::string NodeFields() const;                             // if no layout arranges it
    std::string FitterFields() const;                           // the same
    std::string ElementFields(Arrangement parentLayout) const;  // if one does

    Axis axes[2];
    bool isFree = false;   // it lies over its row or column
    bool isSpare = false;  // it grows along its row or column, and not across

private:
    bool TakeAnchor(std::string_view word);
    bool TakeOffset(std::string_view word);
    bool TakeSize(std::string_view word);
    Extent ExtentAlone(int axis) const;
};
