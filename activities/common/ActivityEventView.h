#pragma once
// Boxes that explain an event. Each is as high as its text, and stands in a page that scrolls.

#include "ui/core/UIObject.h"

enum class EnumActivityEventType : int32_t;

// What earns points, and how many.
class ActivityEventView : public UIItem {
public:
    struct Rule {
        std::string Info, Score;
    };

    // "47281|47282;107000;15": rows of ScoreConfig, each alone, or with a defence and its points.
    void InitActivityEventView(const std::string& eventString, EnumActivityEventType activityEventType);
    // The rules' texts or their keys, and beside each what it brings.
    void SetData(const std::vector<std::string>& descs, const std::vector<std::string>& scores);
    void SetDetailButtonCallback(Callback<> callback) { mDetailButtonCallback = std::move(callback); }

    static std::vector<Rule> ReadRules(std::string_view eventString, EnumActivityEventType activityEventType);

private:
    void OnBind(Binder& node) override;

    Ref<Node> mRules;
    Callback<> mDetailButtonCallback;
};

class ActivityReadyView : public UIItem {
public:
    void InitActivityReadyView(const std::string& desc);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mDescription;
};
