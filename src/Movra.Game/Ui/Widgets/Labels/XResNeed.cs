/*
 * Callers set the resource, amount and format through SetNeedRes, which starts observing the
 * matching property and then draws the icon and text. Later changes to that property run UpdateUI
 * again, so the amount owned is read afresh on each redraw and not stored.
 */
namespace Movra.Game;

/// <summary>
/// Shows how much of a resource, or of the wall's durability, is required and how much the player has.
/// </summary>
public sealed class XResNeed : XUIBehaviour
{
    private const string WallResource = "wall_hp";
    private const string WallPath = "wall_data";
    private const string ResourcePath = "user_info.score.";

    private string? m_resName;
    private int m_needNum;
    private ResDisplayFormat m_displayFormat;
    private string? m_observedPath;

    public enum ResDisplayFormat
    {
        NEED = 0,
        OWNER_NEED = 1,
        NEED_OWNER = 2,
    }

    public void SetNeedRes(string resName, int needNum, ResDisplayFormat format)
    {
        (m_resName, m_needNum, m_displayFormat) = (resName, needNum, format);
        ObserveAmount();
        UpdateUI();
        Object.GetComponent<UIGridEx>()?.Reposition();
    }

    public void UpdateUI()
    {
        if (m_resName is null || GlobalManager.main_actor?.FindPropController() is not { } properties)
            return;
        var isWall = m_resName == WallResource;
        var city = isWall ? GlobalManager.main_actor.GetZubCityController() : null;
        var owned = city?.WallDurability ?? properties.GetInt64(ResourcePath + m_resName);
        // A burning wall schedules the next redraw from within this one, so the chain ends once no
        // fire time is left. For other resources city is null and the comparison is false.
        if (city?.WallFireSecondsLeft > 0)
            TimerMgr.instance.SetDelayTimer(this, nameof(XResNeed), 1, UpdateUI);
        xWidget<Sprite>("icon")
            .SetSpriteName(isWall ? "image_chengfang" : ZubCityController.ResNameToResIcon(m_resName));
        if (FindWidget<Label>("value") is { } label)
            label.Text = ColorConst.DarkGrey + ToText(owned);
    }

    protected override void OnStart()
    {
        base.OnStart();
        ObserveAmount();
    }

    private void ObserveAmount()
    {
        // Returns before the path is remembered, so a later call, such as the one from OnStart,
        // can still register the listener.
        if (m_resName is null || GlobalManager.main_actor?.FindPropController() is not { } properties)
            return;
        var path = m_resName == WallResource ? WallPath : ResourcePath + m_resName;
        if (path == m_observedPath)
            return;
        // The old listener has to go before the path is overwritten, or the previous resource
        // would keep triggering redraws.
        if (m_observedPath is not null)
            properties.ClearPropertyChangeEventListener(m_observedPath, this, OnChanged);
        m_observedPath = path;
        properties.SetPropertyChangeEventListener(path, this, OnChanged);
    }

    private void OnChanged(XEvent e) => UpdateUI();

    private string ToText(long owned)
    {
        // Owning exactly the needed amount is enough. With 1500 owned and 2000 needed, OWNER_NEED
        // gives a red 1500 before the slash and an uncoloured 2000 after it.
        var isEnough = owned >= m_needNum;
        var ownedText = isEnough ? $"{owned:N0}" : Red(owned);
        return m_displayFormat switch
        {
            ResDisplayFormat.NEED => isEnough ? $"[36A756]{m_needNum:N0}[-]" : Red(m_needNum),
            ResDisplayFormat.OWNER_NEED => $"{ownedText}/{m_needNum:N0}",
            _ => $"{m_needNum:N0}/{ownedText}",
        };

        static string Red(long number) => $"[C83B3B]{number:N0}[-]";
    }
}
