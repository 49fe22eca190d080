#pragma once
// The controls that the tutorial can point at. A view marks its targets by guide index before it makes its buttons;
// each button of a target then registers itself here, and leaves with its view.

#include <unordered_map>
#include <vector>

#include "engine/object/Node.h"

class UIButton;
enum class Idientify_Index_Enum : int32_t;  // config/types/GuideTarget.h

// A registered control: a UIButton, or a component that hears presses.
struct ButtonAndParents {
    Ref<Counted> Btn;
    Ref<Node> Root;
    // Whether the name is that of one of the five nodes above it.
    bool EqualsName(std::string_view name) const;
};

enum class UIGuideType { Button = 0, LongPress = 1, Pointer = 2 };

namespace UIGuideContainer {
// In the order of their registration.
std::vector<ButtonAndParents> GetUIButton(Idientify_Index_Enum index);
std::vector<ButtonAndParents> GetLongPress(Idientify_Index_Enum index);
std::vector<ButtonAndParents> GetPointer(Idientify_Index_Enum index);
}  // namespace UIGuideContainer

// The targets of one view object.
class UIGuideIdentify {
public:
    ~UIGuideIdentify() { Clear(); }
    void AddIdentify(Ptr<Node> node, std::vector<Idientify_Index_Enum> indices);
    // Registers a control when its node is a target.
    void Check(UIGuideType type, Ptr<Node> node, const Ref<Counted>& control);
    void Clear();  // exactly its own: other views may answer to the same index

private:
    struct Registered {
        UIGuideType type;
        Idientify_Index_Enum index;
        Ref<Counted> control;
    };
    std::unordered_map<int32_t, std::vector<Idientify_Index_Enum>> mTargets;  // by the node's instance id
    std::vector<Registered> mRegistered;
};
