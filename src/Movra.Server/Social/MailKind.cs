namespace Movra.Server;

/// <summary>The tab of the mail in which a letter lies.</summary>
internal enum MailKind
{
    Personal = 1,
    System = 2,
    Alliance = 3,
    Battle = 6,
}
