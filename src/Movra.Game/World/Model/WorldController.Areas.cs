using Google.Protobuf;
using Shell.Pb3;
using ZubPb3;

namespace Movra.Game;

// Asking for the cells around the view: no more than one request in a while, and again when it isn't answered.
public partial class WorldController
{
    private const float m_reqTimeIntarval = 0.4f, ResendAfter = 0.5f;
    private const int MaxResends = 2, ZoneSize = 20, ViewReach = 12;

    private ReqMapGridDataParam m_lastReq;
    private ReqMapGridDataParam? m_delayedReq;
    private double m_lastReqTime = double.NegativeInfinity;
    private int m_retryTimes;

    /// <summary>Whether the last request is still unanswered.</summary>
    public bool m_waitForMapData { get; private set; }

    public int viewK => m_lastReq.k;

    public int viewCenterX => m_lastReq.x;

    public int viewCenterY => m_lastReq.y;

    // The zones that the last request covers.
    public int viewMinAreaX => (viewCenterX - ViewReach) / ZoneSize;
    public int viewMaxAreaX => (viewCenterX + ViewReach) / ZoneSize;
    public int viewMinAreaY => (viewCenterY - ViewReach) / ZoneSize;
    public int viewMaxAreaY => (viewCenterY + ViewReach) / ZoneSize;

    /// <summary>Of requests that follow each other closely only the last goes out.</summary>
    public void ReqMapGridData(int k, int x, int y, bool isFirstEnter)
    {
        if (Time.RealNow - m_lastReqTime >= m_reqTimeIntarval)
            ReqGetMapGridList(k, x, y, isFirstEnter);
        else
            m_delayedReq = new ReqMapGridDataParam(k, x, y, isFirstEnter);
    }

    public void ReqLastMapGridData()
    {
        // A request that waits is newer, and brings the same news.
        if (m_delayedReq is null)
            ReqMapGridData(m_lastReq.k, m_lastReq.x, m_lastReq.y, false);
    }

    public void ReqGetMapGridList(int k, int x, int y, bool isFirstEnter)
    {
        var f = isFirstEnter ? 1 : 0;
        if (GlobalManager.IS_NEW_MAP)
            Socket.SendMsg(Proto.Types.No.ReqMapGridListNew,
                new REQ_MAP_GRID_LIST_NEW { K = k, X = x, Y = y, F = f }, false);
        else
            Send(ZubMsgNo.REQ_MAP_GRID_LIST, JsonTree.Create("k", k, "x", x, "y", y, "f", f));
        m_lastReq = new(k, x, y, isFirstEnter);
        m_delayedReq = null;
        m_lastReqTime = Time.RealNow;
        m_waitForMapData = true;
        TellMap(nameof(UIWorldMap.ShowLoading), true);
    }

    protected override void SmartUpdate()
    {
        var waited = Time.RealNow - m_lastReqTime;
        if (m_delayedReq is { } delayed && waited >= m_reqTimeIntarval)
        {
            ReqGetMapGridList(delayed.k, delayed.x, delayed.y, delayed.isFirstEnter);
        }
        else if (m_waitForMapData && m_retryTimes < MaxResends && waited > ResendAfter)
        {
            m_retryTimes++;
            Log.Info($"time out, resend get map grid req x:{m_lastReq.x} y:{m_lastReq.y}");
            ReqGetMapGridList(m_lastReq.k, m_lastReq.x, m_lastReq.y, m_lastReq.isFirstEnter);
        }
    }

    private void OnGetMapGridList(XEvent e) => TakeArea(e.ps.GetSubJsonTreeList("mapCellData"));

    private void OnGetMapGridListNew(XEvent e) =>
        TakeArea([.. ((ACK_MAP_GRID_LIST_NEW)e.ps.GetObject("info")!).MapCellData.Select(ToRecord)]);

    private void TakeArea(List<JsonTree> cells)
    {
        (m_waitForMapData, m_retryTimes) = (false, 0);
        SetMapList(cells);
        TellMap(nameof(UIWorldMap.OnUpdateCastle));
        TellMap(nameof(UIWorldMap.ShowLoading), false);
    }

    /// <summary>Zeros and empty texts are left out: they read the same.</summary>
    private static JsonTree ToRecord(IMessage message)
    {
        var record = new JsonTree();
        foreach (var field in message.Descriptor.Fields.InDeclarationOrder())
            switch (field.Accessor.GetValue(message))
            {
                case int number when number != 0:
                    record.FastSetInt(field.Name, number);
                    break;
                case string { Length: > 0 } text:
                    record.FastSetString(field.Name, text);
                    break;
                case IMessage part:
                    record.FastSetSubJsonTree(field.Name, ToRecord(part));
                    break;
            }
        return record;
    }
}
