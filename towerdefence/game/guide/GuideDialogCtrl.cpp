/*
 * Turns the dialog ids of a guide step into a list of lines and shows them one after the other in
 * the panel it was given. ShowDialog must come first: it stores the panel, the lines and the final
 * call, and makes the back button lead to NextTalk. Each tap then moves mLine on, until the list
 * ends and the final call runs.
 */
#include "towerdefence/game/guide/GuideDialogCtrl.h"

#include "towerdefence/game/assets/AudioManager.h"
#include "towerdefence/windows/WindowParts.h"

namespace TD {

void GuideDialogCtrl::ShowDialog(Ptr<UIAbstract> window, const Panel& panel, const GuideStep& step,
                                 Callback<> finishCall) {
    mOwner = window.Raw();
    mPanel = panel;
    mLine = 0;
    mOnFinished = std::move(finishCall);
    mLines = ParseNumbers(step.m_StepCfg->t_dialog_ids, '+');
    // An id of -1 stands for no line: "12+-1+13" leaves 12 and 13.
    std::erase(mLines, -1);
    panel.m_back->Clicked.SetListener({this, &GuideDialogCtrl::NextTalk});
    // With no lines, NextTalk raises mLine from 0 to 1, finds nothing to show and finishes at
    // once, without a sound.
    if (mLines.empty()) return NextTalk();
    DropTowerInHand();
    ShowLine();
}

void GuideDialogCtrl::NextTalk() {
    constexpr int32_t nextLineSound = 50;
    if (mLine > 0) AudioManager::GetInstance().Play2D(nextLineSound);
    ++mLine;
    if (mLine < mLines.size())
        ShowLine();
    else
        std::exchange(mOnFinished, nullptr)();
}

void GuideDialogCtrl::ShowLine() {
    Ptr<const t_dialogueBeanHF> line = t_dialogueBeanHF::GetConfig(mLines[mLine]);
    // If the row is missing, the panel keeps what it showed, and the next tap goes on.
    if (!line) return;
    const bool isLeft = line->t_symmetric == 1;
    mPanel.m_leftback->SetActive(isLeft);
    mPanel.m_txtleft->SetActive(isLeft);
    mPanel.m_rightback->SetActive(!isLeft);
    mPanel.m_txtright->SetActive(!isLeft);

    std::string words;
    // Each line break counts three times, so that what is said stands apart.
    for (char letter : RenderAPI::GetTextByLanId(line->t_des)) words.append(letter == '\n' ? 3 : 1, letter);
    (isLeft ? mPanel.m_txtleft : mPanel.m_txtright)->SetText(words);

    const Vector2 anchor{isLeft ? 0.0f : 1.0f, 0.5f};
    Ptr<Node> speaker = mPanel.m_imagerole->GetNode();
    speaker->SetPivot(anchor);
    speaker->SetAnchors(anchor, anchor);
    speaker->SetAnchoredPosition({});
    if (const Ref<UIAbstract> window = mOwner.Lock()) window->SetImage(mPanel.m_imagerole, line->t_res);
}

}  // namespace TD
