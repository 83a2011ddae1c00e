// Outside services are reached through small interfaces. The wiring says which class stands behind each one:
//     MakeSdk<AdmobSdk> = MakeLocalAdmob;
// Their calls never throw and never call back inside the call; callbacks may come on any thread.
#pragma once
#include <functional>
#include <memory>

#include "core/vl_thread.h"

template <class Interface>
inline std::unique_ptr<Interface> (*MakeSdk)() = nullptr;

// A callback to hand to an SDK: it posts `call` to the main thread, `delay` seconds later.
template <class... A>
std::function<void(A...)> OnMainThread(Delegate<void(A...)> call, float delay = 0) {
    return [call, delay](A... values) { VLThread::RunOnMainThread([call, values...] { call(values...); }, delay); };
}
template <class T, class Base, class... A>
std::function<void(A...)> OnMainThread(T* target, void (Base::*method)(A...), float delay = 0) {
    return OnMainThread(Delegate<void(A...)>(target, method), delay);
}
