#pragma once
// Marks in a template what is true only once the server has answered, such as "Nobody has written here yet." over a
// list. It is seen as soon as all replies have come that were awaited when it appeared.
//
//     mNothing = label gray fill AfterReplies @chat_nothing hidden

#include "engine/object/Component.h"

class SFSCommand;

class AfterReplies : public Component {
public:
    void OnEnable() override;
    void OnUpdate() override;

private:
    void Show(bool isShown);

    enum class Stage : uint8_t { Appears, Waits, Seen };
    Stage mStage{};
    RefList<SFSCommand> mAwaited;
};
