// The player's balances. Only the wallet's front end, PlayerDetails, and the loading of saves write them.
#pragma once

namespace bdt {

class bdtCLS {
 public:
  // Gems, coins, tickets, rp.
  int GetGt() const { return gems; }
  int GetCT() const { return coins; }
  int GetTt() const { return ticket; }
  int GetRp() const { return rp; }

  void InitSetGt(int gt) { gems = gt; }
  void InitSetCt(int ct) { coins = ct; }
  void InitSetTt(int Tt) { ticket = Tt; }
  void InitSetRp(int Rp) { rp = Rp; }

  // The game does not use these four: PlayerDetails changes balances.
  void SetGt(int gt) { gems += gt; }
  void SetCT(int ct) { coins += ct; }
  void SetTT(int tt) { ticket += tt; }
  void SetRp(int Rp) { rp += Rp; }

  void SetMt(int& mGt, int& mCt, int& mTt, int& mRp) const {
    mGt = gems;
    mCt = coins;
    mTt = ticket;
    mRp = rp;
  }

 private:
  int rp = 0, gems = 0, coins = 0, ticket = 0;
};

}  // namespace bdt
