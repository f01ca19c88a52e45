namespace Movra.Game;

/// <summary>
/// A tab of the mailbox. The server uses one number for its mails (Type) and another for its unread count (RedType).
/// </summary>
public sealed record MailTab(string Name, int Type, int RedType, string Icon)
{
    public const int Personal = 1, Battle = 6, Collected = 7;

    public static IReadOnlyList<MailTab> All { get; } =
    [
        new("OwnEmail", Personal, 4, "prop_letter"), new("BattleEmail", Battle, 5, "prop_swords"),
        new("UnionEmail", 3, 12, "prop_fort"), new("SystemEmail", 2, 3, "prop_trumpet"),
        new("CollectEmail", Collected, 10, "prop_book"),
    ];

    public static MailTab FindByType(int type) => All.FirstOrDefault(tab => tab.Type == type) ?? All[0];
}
