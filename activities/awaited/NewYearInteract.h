#pragma once
// The snowballs and cards that players send each other's cities, until that event has a folder of its own.

#include "activities/framework/GameActivity.h"
#include "engine/core/Unbuilt.h"

enum class EnumNewYearInteractItemType { SnowBall = 0, Card = 1 };

struct SendNewYearInteractGiftParams {
    std::string Uuid, UserName;
    bool IsBuy = false;
    EnumNewYearInteractItemType InteractType{};
    std::string TitleStr, ContentStr;
};

class NewYearInteractActivity : public GameActivity<DefaultActivityInfo> {
public:
    struct {
        int32_t LimitHQLv = 0, LeftFreeTimes = 0;
    } Model;
    void SendGift(const SendNewYearInteractGiftParams& gift, Callback<> callback) { Unbuilt(); }
};

struct NewYearInteractCardDialog {
    static void Open(const SendNewYearInteractGiftParams& gift) { Unbuilt(); }
};
