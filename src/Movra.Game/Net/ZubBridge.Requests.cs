namespace Movra.Game;

public partial class ZubBridge
{
    private readonly Queue<JsonTree> m_requestQueue = new();

    /// <summary>Asks the server for an action such as "BuildingAction.buildingUpgrade"; requests go out one after another.</summary>
    public void Request(
        string method,
        JsonTree req,
        RequestCallback? handler,
        bool showLoading = true,
        bool isHandleError = false,
        bool isHandleNetError = true,
        bool compress_msg = false,
        bool msg_block = true) => Request(JsonTree.Create(
            "url", method, "req", req, "handler", handler, "showLoading", showLoading, "isHandleError", isHandleError,
            "isHandleNetError", isHandleNetError, "up_compress", compress_msg, "block", msg_block, "act_unique_version", LocalUIDGenerator.NextUID()));

    public void Request(JsonTree record) => m_requestQueue.Enqueue(record);
}
