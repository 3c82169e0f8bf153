#pragma once

#include "game/core/Singleton.h"

#include <cstdint>
#include <set>
#include <span>
#include <string>

/// Units that the player has marked, by their user unit ids. Lists ask for every cell, so the marks are held
/// in memory once they are read.
class FavoriteTable {
public:
    explicit FavoriteTable(const char* table) : table_(table) {}

    bool contains(int64_t userCardId) const { return all().contains(userCardId); }
    bool add(int64_t userCardId);
    bool remove(int64_t userCardId);
    const std::set<int64_t>& all() const;

private:
    const char* table_;
    mutable std::set<int64_t> marked_;
    mutable std::string file_; // that they were read from
};

/// The player's favourites, which can't be sold or used up. Units that were made favourites automatically
/// have a table of their own, which nothing fills or asks today.
class UserCardFavoriteDatabase : public Singleton<UserCardFavoriteDatabase> {
public:
    bool isFavorite(int64_t userCardId) const { return favorites_.contains(userCardId); }
    bool setFavoriteUserCard(int64_t userCardId) { return favorites_.add(userCardId); }
    bool setUnFavoriteUserCard(int64_t userCardId) { return favorites_.remove(userCardId); }
    const std::set<int64_t>& getFavoriteUserCards() const { return favorites_.all(); }
    /// How many of these units are favourites.
    int getFavoriteRegistrationNum(std::span<const int64_t> userCardIds) const;

    bool isAutoFavorite(int64_t userCardId) const { return checked_.contains(userCardId); }
    bool setAutoFavoriteUserCard(int64_t userCardId) { return checked_.add(userCardId); }

private:
    FavoriteTable favorites_{"user_card_favorite"};
    FavoriteTable checked_{"user_card_cheked_favorite"};
};
