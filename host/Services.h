#pragma once

namespace host {

struct Host;

// What the host answers from the first day, a file each. Host.cpp calls them all; whoever teaches the host something
// new adds a function and its line there.
void serveLogin(Host& host);     // lets everybody in who proves a device or an account
void serveAccounts(Host& host);  // the start object, client storage, profiles, announcements
void serveLobby(Host& host);     // rooms, counts, the search for a table
void serveTables(Host& host);    // seats and hands
void serveChats(Host& host);
void servePrivateChats(Host& host);  // between players whom one of them has chosen
void serveFaces(Host& host);         // faces to choose from, and other names
void serveRespects(Host& host);      // from one player to the other
void serveBuddies(Host& host);       // friends, and whom a player ignores
void serveDailyBonus(Host& host);
void serveTops(Host& host);  // leaderboards
void serveWeekly(Host& host);
void serveCroupiers(Host& host);
void serveSocial(Host& host);      // players' profiles, referral data
void serveOffers(Host& host);      // a welcome, a task for each day, an evening pack
void servePromotions(Host& host);  // more for their money, and milestone hands
void serveScratchCards(Host& host);
void serveGifts(Host& host);         // the shop, and what lies in profiles
void serveAchievements(Host& host);  // levels for what players do often, medals for what they do first
void serveCollections(Host& host);   // pieces for playing, to be exchanged and sold
void servePictures(Host& host);      // drawn ones, where no file exists
// Dictionaries that this host lacks, age limits and further textures: there are none.
void serveEmptyFiles(Host& host);
// Sells chips and coins for play money, and exchanges coins. Real receipts are refused.
void serveShop(Host& host);
void serveFreeChips(Host& host);  // for whoever has few: he may ask, or watch videos

// Obeys the developers' console, for whoever plays: money, levels, cards, opponents, the last visit, announcements.
void serveDevelopers(Host& host);

}  // namespace host
