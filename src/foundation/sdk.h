// Factories for third-party SDKs, each behind a small interface. The Install functions choose the implementation:
//     MakeSdk<AdmobSdk> = MakeLocalAdmob;
// SDK calls never throw and never call back synchronously; callbacks may arrive on any thread.
#pragma once
#include <functional>
#include <memory>

#include "core/vl_thread.h"

template <class Interface>
inline std::unique_ptr<Interface> (*MakeSdk)() = nullptr;

// Wraps `call` as an SDK callback that posts it to the main thread, after `delay` seconds.
template <class... A>
std::function<void(A...)> OnMainThread(Delegate<void(A...)> call, float delay = 0) {
    return [call, delay](A... values) { VLThread::RunOnMainThread([call, values...] { call(values...); }, delay); };
}
template <class T, class Base, class... A>
std::function<void(A...)> OnMainThread(T* target, void (Base::*method)(A...), float delay = 0) {
    return OnMainThread(Delegate<void(A...)>(target, method), delay);
}
