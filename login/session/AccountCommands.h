#pragma once
// Requests that belong to the player's account. The settings send them.

#include "net/SFSCommand.h"

// What the player chose when he was asked to rate the game.
struct EvaluationCmd : SFSCommand {
    EvaluationCmd(int32_t type, int32_t rateFlag) : SFSCommand("grade.never.show"), Type(type), RateFlag(rateFlag) {}
    void OnConstructBody(SFSObject& body) override {
        body.PutInt("triggerType", Type);
        body.PutInt("buttonNum", RateFlag);
    }
    int32_t Type, RateFlag;  // on which occasion, and which button he pressed
};

// A code that brings a gift.
struct ExchangeCodeCommand : SFSCommand {
    explicit ExchangeCodeCommand(std::string code) : SFSCommand("exchange.code"), Code(std::move(code)) {}
    void OnConstructBody(SFSObject& body) override { body.PutUtfString("key", Code); }
    std::string Code;
};

// A code from an advertisement on paper.
struct RegionalSpreadingCodeCommand : SFSCommand {
    explicit RegionalSpreadingCodeCommand(std::string code)
        : SFSCommand("offline.marketing.code"), Code(std::move(code)) {}
    void OnConstructBody(SFSObject& body) override { body.PutUtfString("key", Code); }
    std::string Code;
};
