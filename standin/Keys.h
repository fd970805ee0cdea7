#pragma once

#include <string_view>

/// The words under which values are kept. Files that were stored hold them, so they stay as they are. Behind those that
/// end with a blank stands whose value it is: "gift flute".
namespace Kas::Standin::Key {

using Name = const char*;

// What outlasts a run
constexpr Name Beads = "beads";
constexpr Name Gift = "gift ", Gave = "gave ", Friend = "friend ";  // how many; to whom; how close
constexpr Name Worn = "worn ";                                      // a skill
constexpr Name Finished = "finished", EndingCard = "card ";
constexpr Name Scenes = "scenes", Reached = "reached ", WasRead = "read ";
constexpr Name Saved = "saved ", Bookmark = "bookmark", OpenPage = "open page";
constexpr Name WasBeside = "beside";                      // the player was last in the ten days
constexpr Name Explained = "explained ", Best = "best ";  // games
constexpr Name KnowsDrum = "has pulled", KnowsMachine = "has bought";
constexpr Name Played = "played ", PlayedMovie = "played movie ", PlayedMusic = "played music ";
constexpr Name Bought = "bought ", Seen = "seen ", Finest = "finest ", SeenFriendship = "seen friendship ";
constexpr Name PetFed = "pet fed", PetFedAt = "pet fed at", PetCrumbs = "pet crumbs", PetDead = "pet dead";

// What a save holds
constexpr Name HasBegun = "begun";            // there is a place that the player would lose by beginning anew
constexpr Name KnowsScenes = "knows scenes";  // which were played, of those that open a page about somebody
constexpr Name Taken = "taken ";              // an answer
constexpr Name Touched = "touched ";          // what was read once is known wherever it can be touched again
constexpr Name Answer = "answer-";            // of the last game
constexpr Name Missed = "missed", Lost = "lost ", Before = "before ";
constexpr Name RideStop = "game stop";  // a place's number
constexpr Name Won = "won ", Wins = "wins ", WonBeads = "won beads";
constexpr Name CampDay = "game day", CampOver = "game over", CampClean = "game clean", CampStrength = "game strength ",
               CampAt = "game at ", CampHas = "game has ", CampKnows = "game knows ", CampTold = "game told ",
               CampWent = "game went ";

// What a game remembers while it runs
constexpr Name Game = "game ";  // before all of them
constexpr Name Runs = "runs", Time = "time";
constexpr Name Aims = "aims", AimX = "aim x", AimY = "aim y", X = "x", Y = "y", Z = "z", Yaw = "yaw", Pitch = "pitch";
constexpr Name Looks = "looks", Rests = "rests", Searches = "searches", TriedToLeave = "tried to leave";
constexpr Name Dial = "dial", DialTurned = "dial ", Open = "open", Panel = "place ";
constexpr Name Said = "said", Ticket = "ticket", Brushed = "brushed", Chosen = "chosen";
constexpr Name Found = "found", Hint = "hint", Drift = "drift";
constexpr Name At = "at", Rides = "rides", Row = "row", Page = "page";
/// Of these, those that change by themselves, or with each step and turn; Rests tells when somebody stops.
constexpr std::string_view Restless[] = {Time, Drift, Said, At, X, Y, Z, Yaw, Pitch, AimX, AimY};

}  // namespace Kas::Standin::Key
