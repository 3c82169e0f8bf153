#include "host/shell/Notifications.h"

#include "engine/base/log.h"

#include <libnotify/notify.h>
#include <memory>
#include <mutex>
#include <thread>

namespace host {

Notifications& Notifications::get()
{
    static Notifications notifications;
    return notifications;
}

void Notifications::plan(const std::string& key, int64_t time, const std::string& text)
{
    planned_[key] = {time, text};
}

std::vector<Notifications::Message> Notifications::takeDue(int64_t now)
{
    std::vector<Message> due;
    std::erase_if(planned_, [&](const auto& entry) {
        const auto& [key, planned] = entry;
        if (planned.time > now) return false;
        due.push_back({key, planned.text});
        return true;
    });
    return due;
}

/// On a thread of its own: a service may take its time to start, or never answer.
void showOnDesktop(const std::string& title, const std::string& text)
{
    std::thread([title, text] {
        static std::mutex oneAtATime;
        const std::scoped_lock lock(oneAtATime);
        if (!notify_is_initted() && !notify_init(title.c_str())) return;
        const std::unique_ptr<NotifyNotification, void (*)(void*)> notification(
            notify_notification_new(title.c_str(), text.c_str(), nullptr), g_object_unref);
        GError* error = nullptr;
        if (notify_notification_show(notification.get(), &error)) return;
        engine::log(std::string("The desktop shows no notifications: ") + (error ? error->message : ""));
        g_clear_error(&error);
    }).detach();
}

} // namespace host
