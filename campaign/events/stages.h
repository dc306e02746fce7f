// What the stories remember of the player's answers, where somebody asks for it later. Saves hold these numbers. An event
// that has not been is at stage 0, and one that is done at 1. Any other bare number is that of the answer.
#pragma once

namespace story {

// Somebody who waits until the army has room for him. Nobody has to think of him before, but once when the war is won: it
// would end without him.
inline constexpr int waiting = -1, askedAgain = -2;

// --- Chapter 1 ---
struct YangWei { enum : int { inTown = 2 }; };  // with his men, until one side has left it

// --- Chapter 2 ---
struct Princess { enum : int { joined = 2, killed = 3 }; };
struct General { enum : int { killed = 1, spared = 2, joined = 3 }; };  // "ShiJian_OuYangQiLin", in later runs too
struct Plotter { enum : int { questioned = 1, killed = 2 }; };          // effect 11, in later runs too

// --- Chapter 3 ---
struct Envoy { enum : int { accepted = 1, refused = 2 }; };
struct DragonGirl { enum : int { spared = 2, killed = 3 }; };
struct Letter { enum : int { refused = 1 }; };
struct Prisoners { enum : int { released = 2, killed = 3 }; };
inline constexpr int cannonCamp = 9;  // where event 7 keeps its stage; 8 tells that its place was found

// --- Chapter 4 ---
struct Usurper { enum : int { defied = 1, obeyed = 2, fought = 3 }; };
struct Informer { enum : int { heard = 2 }; };
struct Commander { enum : int { spared = 1, killed = 2 }; };  // "ShiChuanHongYe_ShiJian", in later runs too
struct PirateKing { enum : int { spared = 2 }; };
inline constexpr int portClosed = 888;  // otherwise the port remembers the day on which it deals again
struct Mine { enum : int { destroyed = 10, hostile = 11, helped = 12, leftAlone = 13 }; };
struct Rift { enum : int { sealed = 1, open = 2, swarming = 3 }; };
struct Elder { enum : int { killed = 1, freed = 2, back = 3 }; };

}  // namespace story
