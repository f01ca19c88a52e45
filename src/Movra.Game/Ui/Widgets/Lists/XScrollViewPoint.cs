namespace Movra.Game;

/// <summary>The dots under a list that is turned page by page.</summary>
public class XScrollViewPoint : XUIBehaviour
{
    /// <summary>Shows a dot for each page: "Point" for the one that is open, "PointSlot" for the others.</summary>
    public void UpdatePointList(int count, int index)
    {
        if (Object.GetComponent<XList>() is not { } list)
            return;
        list.Resize(count);
        for (var i = 0; i < count; i++)
        {
            list[i].Object.FindSubObject("Point")?.SetActive(i == index);
            list[i].Object.FindSubObject("PointSlot")?.SetActive(i != index);
        }
    }
}
