#pragma once

#include "game/core/net/RequestFront.h"

/// A screen's way to the server; see `RequestFront`.
///
///     class PresentScene : public gorvanBase::GXScene<PresentScene>,
///                          public HttpJsonloaderDelegate<PresentScene> { … };
template <class T>
class HttpJsonloaderDelegate : public RequestFront {
public:
    gorvanBase::GXSceneBaseLayer* screen() final { return static_cast<T*>(this); }

protected:
    HttpJsonloaderDelegate() : RequestFront(family()) {}

private:
    static Family& family()
    {
        static Family all;
        return all;
    }
};
