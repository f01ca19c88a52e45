namespace Movra.Engine.Templates;

/// <summary>A kind of template element: the components that its object gets, the main one first.</summary>
internal sealed record TemplateKind(string Name, IReadOnlyList<Type> Components);
