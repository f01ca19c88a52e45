using Google.Protobuf;
using Shell.Pb3;
using ZubPb3;

namespace Movra.Game;

// Requests the cells around the view. Requests are limited in frequency, and repeated if the server doesn't reply.
public partial class WorldController
{
    private const float MinRequestInterval = 0.4f, ResendAfter = 0.5f;
    private const int MaxResends = 2, ZoneSize = 20, ViewRadius = 12;

    private ReqMapGridDataParam m_lastReq;
    private ReqMapGridDataParam? m_delayedReq;
    private double m_lastReqTime = double.NegativeInfinity;
    private int m_retryTimes;

    /// <summary>Whether the client is waiting for the reply to its last request.</summary>
    public bool m_waitForMapData { get; private set; }

    public int viewK => m_lastReq.k;

    public int viewCenterX => m_lastReq.x;

    public int viewCenterY => m_lastReq.y;

    // The range of zones that the last request covers.
    public int viewMinAreaX => (viewCenterX - ViewRadius) / ZoneSize;
    public int viewMaxAreaX => (viewCenterX + ViewRadius) / ZoneSize;
    public int viewMinAreaY => (viewCenterY - ViewRadius) / ZoneSize;
    public int viewMaxAreaY => (viewCenterY + ViewRadius) / ZoneSize;

    /// <summary>
    /// Requests the cells around a cell. Shortly after another request, this one is delayed, and a newer one then
    /// replaces it.
    /// </summary>
    public void ReqMapGridData(int k, int x, int y, bool isFirstEnter)
    {
        if (Time.RealNow - m_lastReqTime >= MinRequestInterval)
            ReqGetMapGridList(k, x, y, isFirstEnter);
        else
            m_delayedReq = new ReqMapGridDataParam(k, x, y, isFirstEnter);
    }

    /// <summary>Requests the cells around the view again.</summary>
    public void ReqLastMapGridData()
    {
        // A delayed request makes this one unnecessary, because its reply will contain the latest changes too.
        if (m_delayedReq is null)
            ReqMapGridData(m_lastReq.k, m_lastReq.x, m_lastReq.y, false);
    }

    public void ReqGetMapGridList(int k, int x, int y, bool isFirstEnter)
    {
        var firstEnterFlag = isFirstEnter ? 1 : 0;
        if (GlobalManager.IS_NEW_MAP)
            Socket.SendMsg(Proto.Types.No.ReqMapGridListNew,
                new REQ_MAP_GRID_LIST_NEW { K = k, X = x, Y = y, F = firstEnterFlag }, false);
        else
            Send(ZubMsgNo.REQ_MAP_GRID_LIST, JsonTree.Create("k", k, "x", x, "y", y, "f", firstEnterFlag));
        m_lastReq = new(k, x, y, isFirstEnter);
        m_delayedReq = null;
        m_lastReqTime = Time.RealNow;
        m_waitForMapData = true;
        NotifyMap(nameof(UIWorldMap.ShowLoading), true);
    }

    protected override void SmartUpdate()
    {
        var waited = Time.RealNow - m_lastReqTime;
        if (m_delayedReq is { } delayed && waited >= MinRequestInterval)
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

    private void OnGetMapGridList(XEvent e) => SetArea(e.ps.GetSubJsonTreeList("mapCellData"));

    private void OnGetMapGridListNew(XEvent e) =>
        SetArea([.. ((ACK_MAP_GRID_LIST_NEW)e.ps.GetObject("info")!).MapCellData.Select(ToRecord)]);

    private void SetArea(List<JsonTree> cells)
    {
        (m_waitForMapData, m_retryTimes) = (false, 0);
        SetMapList(cells);
        NotifyMap(nameof(UIWorldMap.OnUpdateCastle));
        NotifyMap(nameof(UIWorldMap.ShowLoading), false);
    }

    /// <summary>
    /// Converts a message to a record. Leaves out zeros and empty texts, because a missing value is read as zero or
    /// empty.
    /// </summary>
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
                case IMessage submessage:
                    record.FastSetSubJsonTree(field.Name, ToRecord(submessage));
                    break;
            }
        return record;
    }
}
