/*
 * Keeps the state of one conversation between taps: the panel to fill, the ids of its lines and
 * the call that ends it.
 */
#pragma once
// Speaks the lines of a step, one for each tap.

#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"

namespace TD {

class UIAbstract;
struct GuideStep;

class GuideDialogCtrl : public Counted {
public:
    struct Panel {
        Ref<Text> m_txtleft, m_txtright;
        Ref<Node> m_leftback, m_rightback;
        Ref<Image> m_imagerole;
        Ref<Button> m_back;
    };

    void ShowDialog(Ptr<UIAbstract> window, const Panel& panel, const GuideStep& step, Callback<> finishCall);
    void NextTalk();

private:
    void ShowLine();

    // Weak, so that a conversation doesn't keep its window alive.
    Weak<UIAbstract> mOwner;
    Panel mPanel;
    std::vector<int32_t> mLines;
    // An index into mLines; it reaches their number when the last line is tapped away.
    size_t mLine = 0;
    Callback<> mOnFinished;
};

}  // namespace TD
