namespace Movra.Game;

/// <summary>Up to nine figures of one class on the flat city's parade ground.</summary>
public sealed class SoldierSquare : XUIBehaviour
{
    /// <summary>
    /// Shows the square with the given index. Hides it if the army has no such square or if its position is out of
    /// bounds.
    /// </summary>
    public void Set(int index, int minX, int maxX, int minY, int maxY)
    {
        var isShown = index < ZubCityController.soldierSquares.Count
            && SceneItem.IsVisible(Object, minX, maxX, minY, maxY);
        Object.SetActive(isShown);
        if (!isShown)
            return;
        var soldierData = ZubCityController.soldierSquares[index];
        foreach (var (i, figure) in xChildren<Sprite>(Object, "soldier_").Index())
        {
            figure.Object.SetActive(i < soldierData.number);
            figure.SetSpriteName("square_soldier_" + (int)soldierData.type);
        }
    }
}
