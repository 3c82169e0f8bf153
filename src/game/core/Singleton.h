#pragma once

#include "engine/base/immortal.h"

/// One object of T for the whole process, made on first use and never destroyed. For the frame thread.
///
///     class GameUtil : public Singleton<GameUtil> { … };
///     GameUtil::getInstance()->registLocalNotification();
template <class T>
class Singleton {
public:
    virtual ~Singleton() = default;
    static T* getInstance()
    {
        static T& instance = engine::immortal<T>();
        return &instance;
    }
};
