namespace Movra.Game;

/// <summary>A row of stars. The first ones are lit, and the others are empty.</summary>
[UsesTemplate("UI/parts/starplace")]
public class XBuildStarList : XUIBehaviour
{
    private XList Stars => field ??= Object.Need<XList>();

    /// <param name="scale">The scale of the stars, or a negative number to keep the current scale.</param>
    public void SetStarList(int count, int active_count, float scale)
    {
        if (scale >= 0)
            Stars.m_scale = scale;
        Stars.Resize(Math.Max(count, 0));
        for (var i = 0; i < Stars.Count(); i++)
        {
            Stars[i].Object.Need("Star").SetActive(i < active_count);
            Stars[i].Object.Need("StarBg").SetActive(i >= active_count);
        }
    }
}
