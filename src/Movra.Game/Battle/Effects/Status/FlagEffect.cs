namespace Movra.Game;

/// <summary>A mark that other effects look for by its id.</summary>
public sealed class FlagEffect(JsonTree prop) : XObjectEffect(prop);
