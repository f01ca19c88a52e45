namespace Movra.Game;

/// <summary>A list whose elements lie on an arc, like the menu around a building.</summary>
public class XArcList : XList
{
    public Vector2 m_center_point { get; set; }

    public Vector2 m_anchor_point { get; set; }

    public override void Layout(bool isDepthRecursive)
    {
        if (isDepthRecursive)
            UIMgr.AdjustDepthRecursive(Object, isAdjustWidget, 0);
        if (Object.GetComponent<Widget>() is { } widget)
            UIArcLayout.Repostion(widget, m_center_point, m_anchor_point, x_padding, y_padding);
    }
}
