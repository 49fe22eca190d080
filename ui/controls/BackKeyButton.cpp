/*
 * Looks below a view for marked buttons and clicks the last one found.
 */
#include "ui/controls/BackKeyButton.h"

#include "engine/object/Node.h"
#include "engine/ui/controls/Selectable.h"
#include "ui/core/UIButton.h"

bool BackKeyButton::PressIn(Ptr<Node> view) {
    const std::vector<Ref<BackKeyButton>> buttons =
        view ? view->GetAllBelow<BackKeyButton>() : RefList<BackKeyButton>();
    if (buttons.empty()) return false;
    const Ptr<Node> node = buttons.back()->GetNode();
    const Ptr<IUIButton> composed = node->Get<IUIButton>();
    // The button inside a composed control goes first, else the node's own. With neither, the key
    // still counts as used.
    if (const Ref<Button> button = composed ? composed->GetButton() : node->Get<Button>())
        button->OnPointerClick(nullptr);
    return true;
}
