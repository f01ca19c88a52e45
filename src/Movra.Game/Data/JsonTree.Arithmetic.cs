namespace Movra.Game;

// Sums and products over the numeric members. Whatever they change becomes a float.
public partial class JsonTree
{
    public int AddInt(string path, int val)
    {
        CheckFrozen();
        var sum = unchecked(GetInt(path) + val);
        SetInt(path, sum);
        return sum;
    }

    /// <summary>Gives the sum as it was before a negative one was stored as 0.</summary>
    public float AddFloat(string path, float val, bool keepPositiveInt = false)
    {
        CheckFrozen();
        var sum = GetFloat(path) + val;
        SetFloat(path, keepPositiveInt ? Math.Max(0, sum) : sum);
        return sum;
    }

    /// <summary>Adds each number of another tree to the member of the same key.</summary>
    public void AddNumberic(JsonTree jt, bool keepPositiveInt = false)
    {
        CheckFrozen();
        foreach (var (key, value) in jt)
        {
            if (value.IsNumber())
                AddFloat(key, jt.GetFloat(key), keepPositiveInt);
        }
    }

    public void mulNumberic(JsonTree jt)
    {
        CheckFrozen();
        foreach (var (key, value) in jt)
        {
            if (value.IsNumber())
                SetFloat(key, GetFloat(key) * jt.GetFloat(key));
        }
    }

    /// <summary>Grows each member by its share in the other tree: 0.2 adds a fifth.</summary>
    public void AddByPercent(JsonTree pers, bool keepPositiveInt = false)
    {
        CheckFrozen();
        foreach (var (key, value) in pers)
        {
            if (value.IsNumber())
                AddFloat(key, pers.GetFloat(key) * GetFloat(key), keepPositiveInt);
        }
    }

    /// <summary>Grows every numeric member by the same share.</summary>
    public void AddByPercent(float val, bool keepPositiveInt = false)
    {
        CheckFrozen();
        foreach (var key in GetKeys())
        {
            if (this[key].IsNumber())
                AddFloat(key, GetFloat(key) * val, keepPositiveInt);
        }
    }

    public void EachMulNumber(float val)
    {
        CheckFrozen();
        foreach (var key in GetKeys())
        {
            if (this[key].IsNumber())
                SetFloat(key, GetFloat(key) * val);
        }
    }
}
