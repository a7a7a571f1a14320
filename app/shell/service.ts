type ServiceType<Service> = new () => Service

const services = new Map<ServiceType<unknown>, unknown>()

/**
 * The one instance of a service (a repository, a client, an app-wide holder) for the life of the program.
 * A class names what it stands on in its constructor, so there is no list to keep:
 * `constructor(private readonly api = service(GraphQLApiEndpoint)) {}`
 */
export function service<Service>(type: ServiceType<Service>): Service {
  if (!services.has(type)) services.set(type, new type())
  return services.get(type) as Service
}

/** Puts another instance in a service's place: one that is only known at the start, or a test's own. */
export function provideService<Service>(type: ServiceType<Service>, instance: NoInfer<Service>): void {
  services.set(type, instance)
}

/** For tests: from here on every service is new, as after a restart. */
export function forgetServices(): void {
  services.clear()
}
