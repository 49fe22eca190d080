#pragma once
// Messages between parts that don't know each other: any value, passed at once to the receivers of its exact class.
//
//   struct MsgAllianceUpdate {};
//   MessageBroker::Publish(MsgAllianceUpdate());
//   MessageBroker::Receive<MsgAllianceUpdate>({this, &AllianceView::UpdateView}).AddTo(disposables);

#include <typeinfo>

#include "engine/reactive/Subject.h"

namespace MessageBroker {

Ref<StreamCore> StreamOf(const std::type_info& type, bool make);  // none when nobody has asked for it

template <class T>
Disposable Receive(const std::type_identity_t<Callback<T>>& call) {
    return StreamOf(typeid(T), /*make=*/true)->Add(0, call);
}
template <class T>
void Publish(const T& message) {
    if (Ref<StreamCore> stream = StreamOf(typeid(T), /*make=*/false)) stream->Tell<T>(0, message);
}

}  // namespace MessageBroker
