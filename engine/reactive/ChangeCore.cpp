#include "engine/reactive/ChangeCore.h"

namespace {
int announcing = 0;  // how deep announcements are nested, of all collections
std::exception_ptr firstError;
}  // namespace

void ChangeCore::KeepFirstError() {
    if (!firstError) firstError = std::current_exception();
}

void ChangeCore::Announce(Callback<> tell) {
    changes.push_back({std::move(tell), Newest()});
    if (changes.size() > 1) return;  // a handler made it: the loop that called the handler tells it, too
    Ref<Counted> held(this);
    ++announcing;
    for (size_t i = 0; i < changes.size(); ++i) {
        Change change = std::move(changes[i]);
        newestHearer = change.newestHearer;
        change.tell();
    }
    changes.clear();
    if (--announcing == 0 && firstError) std::rethrow_exception(std::exchange(firstError, nullptr));
}
