namespace Movra.Engine.Templates;

/// <summary>
/// A kind of template element, with the components that its object gets. The main component comes first.
/// </summary>
internal sealed record TemplateKind(string Name, IReadOnlyList<Type> Components);
