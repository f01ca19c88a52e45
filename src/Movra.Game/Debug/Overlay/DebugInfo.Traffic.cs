namespace Movra.Game;

public partial class DebugInfo
{
    public static MsgStat socket_rcv { get; } = new();

    public static MsgStat socket_send { get; } = new();

    public static MsgStat http_rcv { get; } = new();

    public static MsgStat http_send { get; } = new();

    public static void AddMsgStat(bool http, bool send, long length)
    {
        var stat = (http, send) switch
        {
            (false, false) => socket_rcv,
            (false, true) => socket_send,
            (true, false) => http_rcv,
            (true, true) => http_send,
        };
        stat.AddMsg(length);
    }
}
