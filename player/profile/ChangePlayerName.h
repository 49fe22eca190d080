#pragma once
// The lord's name: the first change is free, each further one costs a card or its price.

#include "net/SFSCommand.h"
#include "ui/windows/ChangeNickName.h"

// Asks whether a text that the player wrote is still being reviewed: the reply's "s".
struct NickNamePanelCommand : SFSCommand {
    enum class ExamineType { enumTypNickname = 0, enumTypeAllianceDeclaration = 1, enumTypeAllianceAnnounce = 2 };
    enum class ExamineState { enumStateNone = 0, enumStateExamine = 1 };

    explicit NickNamePanelCommand(ExamineType type) : SFSCommand("user.audit.state"), mType(type) {}
    void OnConstructBody(SFSObject& body) override { body.PutInt("t", static_cast<int32_t>(mType)); }
    static bool IsUnderReview(const SFSObject& reply) {
        return reply.EnsureGetInt("s") == static_cast<int32_t>(ExamineState::enumStateExamine);
    }
    static void WhenUnderReview(ExamineType type, Callback<> onUnderReview);  // else nothing happens

    const ExamineType mType;
};

class ChangePlayerName : public ChangeNickName {
public:
    static void Open();

private:
    void InitData() override;
    std::string GetTitleName() override;
    void SendCheckCommand(const std::string& name, Callback<SFSObject> callback) override;
    void SendFreeCommand(const std::string& name) override { SendChange(name, "", /*isFree=*/true); }
    void SendUseItemCommand(const std::string& name, const std::string& goodUid) override {
        SendChange(name, goodUid, /*isFree=*/false);
    }
    void SendChange(const std::string& name, const std::string& goodsUid, bool isFree);
};
