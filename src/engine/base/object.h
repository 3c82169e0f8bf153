#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <type_traits>
#include <utility>

namespace engine {

template <class T>
class Ref;
template <class T>
class Weak;

template <class U, class T>
concept IsA = std::convertible_to<U*, T*>;

/// Everything that can be shared: nodes, textures, actions, touches. It counts its own holders.
///
/// When the last `Ref` goes, the object is parked, and destroyed at the end of the frame. So an object may
/// remove itself, its parent or its whole screen inside its own callback: `this` stays valid until the
/// callback has returned. A new `Ref` taken to a parked object in the same frame keeps it alive.
///
/// Objects belong to the frame thread.
class Object {
public:
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    /// Never given to another object, not even after this one is gone.
    uint64_t id() const { return id_; }
    /// How many hold it, parked objects among them.
    int refs() const { return refs_; }

    // Updates and timers. A node's run while it's on the stage, and die with it. Any other object's always
    // run, and it's kept alive until they have ended or been stopped.

    /// Calls `update` in every frame from the next one on; lower priorities first.
    void startUpdate(int priority = 0);
    void stopUpdate();
    virtual void update(float seconds) {}

    static constexpr int kEndless = -1;
    static constexpr float kOneInterval = -1;

    /// Calls a member function every `interval` seconds, at most once a frame:
    ///
    ///     every<&Clock::tick>(1.0f);          // void tick(), or void tick(float secondsSinceLastCall)
    ///
    /// Starting a function again replaces its timer, also from inside its own call.
    template <auto fn>
    void every(float interval, int calls = kEndless, float firstDelay = kOneInterval);
    /// Calls it once. A delay of 0 means the next frame.
    template <auto fn>
    void after(float seconds)
    {
        every<fn>(seconds, 1);
    }
    /// Takes effect at once, also for a call that was due later in this frame.
    template <auto fn>
    void stop()
    {
        stopTimer(&kTimerKey<fn>);
    }
    template <auto fn>
    bool isTiming() const
    {
        return hasTimer(&kTimerKey<fn>);
    }
    void stopTimers();

    /// Destroys what nobody holds any more; the director calls it at the end of each frame.
    static void destroyParked();

protected:
    Object();
    /// A copy is an object of its own: nobody holds it yet.
    Object(const Object&) : Object() {}

    /// Second half of construction, where virtual functions and `Ref`s to `this` work. With false, `make`
    /// gives null. Overrides begin with that of their base class.
    virtual bool init() { return true; }

private:
    template <class T>
    friend class Ref;
    template <class T>
    friend class Weak;
    template <class T, class... Args>
    friend Ref<T> make(Args&&... args);
    friend class Scheduler;

    using TimerCall = void (*)(Object&, float);
    template <auto fn>
    static constexpr char kTimerKey = 0;
    template <auto fn>
    static void callTimer(Object& object, float seconds);

    void hold() { ++refs_; }
    void letGo()
    {
        if (--refs_ == 0) park();
    }
    void park();
    const std::shared_ptr<Object*>& life();

    void startTimer(const void* key, TimerCall call, float interval, int calls, float firstDelay);
    void stopTimer(const void* key);
    bool hasTimer(const void* key) const;

    const uint64_t id_;
    int refs_ = 0;
    bool parked_ = false;
    bool dying_ = false;
    bool scheduled_ = false;        // has, or had, an update or a timer
    std::shared_ptr<Object*> life_; // outlives the object and then holds null; made for the first observer
    Object* nextParked_ = nullptr;
};

/// Holds an object. An observer that doesn't hold takes a plain pointer from a named `Ref`, or a `Weak`.
///
///     Ref<Sprite> coin = Sprite::create("coin.png");
///     Sprite* seen = coin;                            // fine: `coin` holds it
///     Sprite* bad = Sprite::create("coin.png");       // doesn't compile: nobody would hold it
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object)
    {
        if (object_) object_->Object::hold();
    }
    Ref(const Ref& other) : Ref(other.object_) {}
    Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <IsA<T> U>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.object_))
    {
    }
    template <IsA<T> U>
    Ref(Ref<U>&& other) noexcept : object_(std::exchange(other.object_, nullptr))
    {
    }
    ~Ref()
    {
        if (object_) object_->Object::letGo();
    }
    Ref& operator=(Ref other) noexcept
    {
        std::swap(object_, other.object_);
        return *this;
    }

    T* get() const& { return object_; }
    T* get() const&& = delete;
    operator T*() const& { return object_; }
    operator T*() const&& = delete;
    explicit operator bool() const { return object_ != nullptr; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }

    template <class U>
    bool operator==(const Ref<U>& other) const
    {
        return object_ == other.object_;
    }
    template <class U>
    bool operator==(U* other) const
    {
        return object_ == other;
    }
    bool operator==(std::nullptr_t) const { return object_ == nullptr; }

private:
    template <class U>
    friend class Ref;
    T* object_ = nullptr;
};

/// Observes an object that may die first. Gives null from the moment the last `Ref` is gone.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* object)
    {
        if (object) life_ = object->life();
    }
    template <IsA<T> U>
    Weak(const Ref<U>& object) : Weak(static_cast<T*>(object.operator->()))
    {
    }

    T* get() const
    {
        Object* object = life_ ? *life_ : nullptr;
        return object && object->refs() > 0 ? static_cast<T*>(object) : nullptr;
    }
    operator T*() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }
    T* operator->() const { return get(); }

private:
    std::shared_ptr<Object*> life_;
};

/// Makes an object: constructs it, then calls its `init`. Null when that gives false. Each class offers this
/// as its `create`.
template <class T, class... Args>
Ref<T> make(Args&&... args)
{
    Ref<T> made(new T(std::forward<Args>(args)...)); // the one place where an object is born
    if (!static_cast<Object&>(*made).init()) made = nullptr;
    return made;
}

/// The object as a T, or null when it isn't one.
template <class T>
T* as(Object* object)
{
    return dynamic_cast<T*>(object);
}
template <class T>
const T* as(const Object* object)
{
    return dynamic_cast<const T*>(object);
}

template <auto fn>
void Object::every(float interval, int calls, float firstDelay)
{
    startTimer(&kTimerKey<fn>, &callTimer<fn>, interval, calls, firstDelay);
}

namespace detail {
template <class T>
struct MemberOf;
template <class R, class T, class... Args>
struct MemberOf<R (T::*)(Args...)> {
    using Class = T;
};
} // namespace detail

template <auto fn>
void Object::callTimer(Object& object, float seconds)
{
    using T = typename detail::MemberOf<decltype(fn)>::Class;
    T& target = static_cast<T&>(object);
    if constexpr (std::is_invocable_v<decltype(fn), T&, float>)
        (target.*fn)(seconds);
    else
        (target.*fn)();
}

} // namespace engine
