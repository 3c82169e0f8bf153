#pragma once

#include "game/core/net/HttpConnector.h"

/// The requests under way, by an id that is never given twice: an answer that comes late finds nothing rather
/// than another request. Any thread may ask.
class HttpConnectorTable {
public:
    static int64_t insertConnector(const HttpConnectorPtr& connector);
    /// Null when the request was settled or given up.
    static HttpConnectorPtr findConnector(int64_t id);
    /// An answered request is settled: it holds up no other any more, whoever keeps it.
    static void removeConnector(HttpConnector& connector);
    static bool contains(const HttpConnector& connector);
    /// Gives up all requests, queued or running. What else waits for the worker is told that it failed. When the
    /// server may have changed something for one of them, the steps of `AppMoment::Unheard` follow.
    static void clearConnectorAll();
    /// How many there are.
    static size_t count();
};
