namespace Movra.Server;

/// <summary>What an alliance hears of one of its members.</summary>
internal enum MemberNews
{
    Joined = 1,
    Changed = 2,
    Left = 3,

    /// <summary>His membership has ended with the alliance itself.</summary>
    Dissolved = 4,
}
