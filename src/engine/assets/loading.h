// `Loading<T>`: handle to an asynchronous asset load. Poll it, add a callback or `co_await` it.
#pragma once
#include <string>
#include <vector>

#include "engine/base/delegate.h"
#include "engine/scene/routine.h"

// The shared state behind `Loading`. Holds its assets until it is released.
class AssetLoad : public Object {
public:
    AssetLoad(const struct AssetKind& kind, std::vector<std::string> keys) : _kind(kind), _keys(std::move(keys)) {}
    bool IsDone() const { return _done; }
    const std::vector<Ref<Object>>& Results() const { return _results; }
    const std::string& Failure() const { return _failure; }
    void WhenDone(Action call);
    void Wait();
    void Release();

private:
    friend class AssetLoads;
    void Finish();
    void CallBack();

    const AssetKind& _kind;
    const std::vector<std::string> _keys;
    std::vector<Ref<Object>> _results;
    std::string _failure;
    std::vector<Action> _listeners;
    bool _done = false;
};

template <class T>
class Loading {
public:
    Loading() = default;
    explicit Loading(AssetLoad* load) : _load(load) {}

    explicit operator bool() const { return bool(_load); }  // false once it, or all of its assets, are released
    bool IsDone() const { return !_load || _load->IsDone(); }
    Ref<T> Result() const { return _load && !_load->Results().empty() ? Cast(_load->Results()[0]) : nullptr; }
    // In key order. Empty if any key failed.
    std::vector<Ref<T>> Results() const {
        std::vector<Ref<T>> all;
        if (!_load) return all;
        for (const Ref<Object>& result : _load->Results()) all.push_back(Cast(result));
        return all;
    }
    std::string Failure() const { return _load ? _load->Failure() : ""; }  // why there is no result

    // Called in a later frame or from Wait, never inside this call. The handle must not be null.
    void WhenDone(Action call) const { _load->WhenDone(std::move(call)); }
    // Finishes the load synchronously and runs all callbacks.
    void Wait() const {
        if (_load) _load->Wait();
    }
    void Release() const {
        if (_load) _load->Release();
    }

    auto operator co_await() const;  // returns Result()

protected:
    Ref<AssetLoad> _load;

private:
    static Ref<T> Cast(const Ref<Object>& asset) { return static_cast<T*>(asset.Get()); }
};

template <class T>
class LoadWait {
public:
    explicit LoadWait(const Loading<T>& load) : _load(load) {}
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<Routine::promise_type> frame) {
        RoutineWait::BeginCheck(
            frame.promise(), [](void* self) { return static_cast<LoadWait*>(self)->_load.IsDone(); }, this);
    }
    Ref<T> await_resume() const { return _load.Result(); }

private:
    const Loading<T> _load;
};
template <class T>
auto Loading<T>::operator co_await() const {
    return LoadWait<T>(*this);
}
