#pragma once

#include "app/localization/Lang.h"
#include "engine/text/Format.h"
#include "ui/core/UIManager.h"

// A toast with a text of the language tables: ToastOf("ladder_no_team"), ToastOf(164608, name).
template <class... Args>
void ToastOf(std::string_view key, const Args&... args) {
    const std::string text = Lang::GetString(key);
    UIManager::CreateToast(sizeof...(args) == 0 ? text : Format(text, args...));
}
template <class... Args>
void ToastOf(int32_t id, const Args&... args) {
    ToastOf(std::to_string(id), args...);
}

// For OnError. A code without a text is shown as it is, so that he hears of every refusal.
inline void ToastError(const std::string& code) { UIManager::CreateToast(Lang::TextOrKey(code)); }
// The same, and who waits for the end hears that it has failed.
inline Callback<std::string> ToastErrorThen(Callback<bool> whenDone) {
    return [whenDone](const std::string& code) {
        ToastError(code);
        whenDone(false);
    };
}
