#include "game/core/records/UserCardFavoriteDatabase.h"

#include "game/core/records/DatabaseConnector.h"

#include <algorithm>

const std::set<int64_t>& FavoriteTable::all() const
{
    const std::string file = DatabaseConnector::path();
    if (file_ == file) return marked_;
    marked_.clear();
    std::map<int64_t, std::string> rows;
    // While another program holds the file nothing is known, and the next question reads again.
    if (DatabaseConnector().read(table_, rows) || !rows.empty()) file_ = file;
    for (const auto& [id, content] : rows) {
        if (!content.empty()) marked_.insert(id);
    }
    return marked_;
}

bool FavoriteTable::add(int64_t userCardId)
{
    all();
    if (!DatabaseConnector().write(table_, userCardId, "ON")) return false;
    marked_.insert(userCardId);
    return true;
}

bool FavoriteTable::remove(int64_t userCardId)
{
    all();
    if (!DatabaseConnector().remove(table_, userCardId)) return false;
    marked_.erase(userCardId);
    return true;
}

int UserCardFavoriteDatabase::getFavoriteRegistrationNum(std::span<const int64_t> userCardIds) const
{
    return static_cast<int>(
        std::count_if(userCardIds.begin(), userCardIds.end(), [this](int64_t id) { return isFavorite(id); }));
}
