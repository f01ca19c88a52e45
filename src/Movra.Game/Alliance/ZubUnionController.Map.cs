/*
 * Serves two lookups without instance state: building names come at once from config and
 * localization, while translations arrive later through the request's reply.
 */
namespace Movra.Game;

// What the world map asks.
public partial class ZubUnionController
{
    /// <summary>
    /// An id without a "union_build" row gives an empty string.
    /// </summary>
    public static string GetUnionBuildingName(string buildId) =>
        buildId == "UB9" && GlobalManager.IS_ANCIENT ? Localization.Get("flag_expedition")
        : ConfigManager.GetConfig("union_build", buildId) is { } row ? Localization.Get(row.GetString("id_key")) : "";

    /// <param name="cb">Gets "content".</param>
    public static void Translate(string content, UIEventCallback cb) => GlobalManager.requestMgr.Request(
        "ClientAction2.translateG", JsonTree.Create("content", content, "tolang", LocalizationMgr.languageShortCode, "msgId", "0"),
        (_, _, _, reply) => cb(reply));
}
