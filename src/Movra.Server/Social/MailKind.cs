namespace Movra.Server;

/// <summary>The kind of a mail, which is also the number of its tab on the mail screen.</summary>
internal enum MailKind
{
    Personal = 1,
    System = 2,
    Alliance = 3,
    Battle = 6,
}
