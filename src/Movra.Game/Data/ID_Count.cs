namespace Movra.Game;

/// <summary>An entry of a cost or reward: an item id or a code of <see cref="EnumGameID"/>, and its amount.</summary>
public struct ID_Count(string id, int count)
{
    public string id = id;
    public int count = count;
}
