namespace Movra.Server;

/// <summary>What has happened to a member of an alliance. Clients use the same numbers.</summary>
internal enum MemberEvent
{
    Joined = 1,
    Changed = 2,
    Left = 3,

    /// <summary>The whole alliance has been dissolved.</summary>
    Dissolved = 4,
}
